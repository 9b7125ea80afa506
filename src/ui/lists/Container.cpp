/*
 * Holds one page of rows in a sprite that it makes inside the holder, and measures that sprite
 * again after each change to the rows.
 */
#include "ui/lists/Container.h"

#include "engine/base/Error.h"

namespace game {

namespace {

Sprite* addSpriteTo(Sprite* holder) {
    if (!holder)
        throw Error("ui.controls.Container holder must be setted!");
    const auto sprite = make<Sprite>();
    holder->add(sprite);
    return sprite;
}

} // namespace

Container::Container(Sprite* holder, double width, double height) : BaseControl(addSpriteTo(holder)) {
    noteSize(width, height);
}

// The sprite was made for this page, so it goes too. The methods for the rows check for it and do
// nothing afterwards.
void Container::destroy() {
    if (getParent())
        getParent()->dispose();
    forgetContainer();
    _provider.clear();
}

void Container::invalidateState() {
    getParent()->setTouchable(enabled());
}

// A note whose index lies beyond the new items keeps its old data; rows already built are not
// touched.
void Container::refreshItems(const std::vector<std::any>& items) {
    for (Descriptor& descriptor : _provider)
        if (descriptor.index < std::ssize(items))
            descriptor.data = items[descriptor.index];
}

// Adds to the rows that are there, so a second call without removeAll() would double them.
void Container::buildItems(const std::function<Ref<DisplayObject>(const Descriptor&)>& factory) {
    for (size_t i = 0; i < _provider.size(); ++i)
        add(factory(_provider[i]));
}

void Container::add(Ref<DisplayObject> row) {
    if (!getParent())
        return;
    getParent()->add(std::move(row));
    measure();
}

void Container::removeAll(bool dispose) {
    if (!getParent())
        return;
    getParent()->removeAll(dispose);
    measure();
}

void Container::measure() {
    const Rect rows = getParent()->bounds();
    noteSize(rows.width, rows.height);
}

int Container::childCount() const {
    return getParent() ? getParent()->count() : 0;
}

DisplayObject* Container::getAt(int index) const {
    return index >= 0 && index < childCount() ? getParent()->at(index) : nullptr;
}

} // namespace game
