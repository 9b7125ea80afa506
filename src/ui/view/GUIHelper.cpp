#include "ui/view/GUIHelper.h"

#include "core/log/Log.h"
#include "core/util/Texts.h"
#include "engine/display/ColorMatrix.h"
#include "engine/formats/Numbers.h"
#include "engine/text/TextField.h"
#include "engine/time/Clock.h"

#include <charconv>

namespace game {
namespace {

DisplayObject* takeStep(DisplayObject* from, std::string_view step) {
    const Sprite* sprite = from->asSprite();
    if (!sprite)
        return from;
    if (!step.starts_with('>'))
        return sprite->find(step);
    int index = 0;
    std::from_chars(step.data() + 1, step.data() + step.size(), index);
    return index >= 0 && index < sprite->count() ? sprite->at(index) : from;
}

} // namespace

// Looking up

DisplayObject* GUIHelper::getChild(std::string_view path, DisplayObject* root, bool warn) {
    if (!root) {
        if (warn)
            Log::w(concat("[GUIHelper]::getChild - missed content: ", path));
        return nullptr;
    }
    DisplayObject* current = root;
    for (const std::string_view step : split(path, '.'))
        current = current ? takeStep(current, step) : nullptr;
    if (!current && warn)
        Log::w("[GUIHelper]::getChild", path, "not found");
    return current;
}

DisplayObject* GUIHelper::getChildByPath(std::string_view path, DisplayObject* root, bool warn) {
    for (const std::string_view alternative : split(path, '|'))
        if (DisplayObject* found = getChild(alternative, root, false))
            return found;
    if (warn && !root)
        Log::w(concat("[GUIHelper]::getChildByPath - missed content: ", path));
    else if (warn)
        Log::w("[GUIHelper]::getChildByPath - ", path, "not found, parentName=" + root->name());
    return nullptr;
}

// Changing a node

DisplayObject* GUIHelper::setText(std::string text, std::string_view path, DisplayObject* root) {
    DisplayObject* found = getChildByPath(path, root);
    if (auto* field = dynamic_cast<TextField*>(found))
        field->setText(std::move(text));
    else
        Log::w("[GUIHelper]::setText", path, "not found");
    return found;
}

DisplayObject* GUIHelper::hideChildByPath(std::string_view path, DisplayObject* root) {
    return toggleChildByPath(false, path, root);
}

DisplayObject* GUIHelper::showChildByPath(std::string_view path, DisplayObject* root) {
    return toggleChildByPath(true, path, root);
}

DisplayObject* GUIHelper::toggleChildByPath(bool visible, std::string_view path, DisplayObject* root) {
    DisplayObject* found = getChildByPath(path, root);
    setVisible(visible, {found});
    return found;
}

void GUIHelper::setVisible(bool visible, std::initializer_list<DisplayObject*> objects) {
    for (DisplayObject* object : objects)
        if (object)
            object->setVisible(visible);
}

void GUIHelper::grayFilter(DisplayObject* object) {
    if (!object)
        return;
    const auto grey = make<ColorMatrix>();
    grey->saturation(-1);
    object->setFilter(grey);
}

void GUIHelper::ignoreDoubleTap(Sprite& group) {
    constexpr double DOUBLE_TAP_MS = 300;
    if (group.touchGroup())
        return;
    group.setTouchGroup(true);
    after(
        DOUBLE_TAP_MS, [&group] { group.setTouchGroup(false); }, &group);
}

// Placing

void GUIHelper::centerHorizontally(DisplayObject* object, const DisplayObject* reference, double width) {
    if (object)
        object->setX(toInt32((reference ? reference->width() : width) - object->width()) * 0.5);
}

void GUIHelper::centerVertically(DisplayObject* object, const DisplayObject* reference, double height) {
    if (object)
        object->setY(toInt32((reference ? reference->height() : height) - object->height()) * 0.5);
}

void GUIHelper::fitAndAlign(DisplayObject* object, const DisplayObject* box) {
    if (!object || !box)
        return;
    const double side = toInt32(std::max(box->width(), box->height()));
    const Point size{object->width(), object->height()};
    if (const double longer = std::max(size.x, size.y); longer > side) {
        object->setWidth(size.x * side / longer);
        object->setHeight(size.y * side / longer);
    }
    centerHorizontally(object, box);
    centerVertically(object, box);
}

void GUIHelper::fitAndAddToContainer(Ref<DisplayObject> object, DisplayObject* container) {
    if (!object || !container || !container->asSprite())
        return;
    fitAndAlign(object, container);
    container->asSprite()->add(std::move(object));
}

Sprite* GUIHelper::wrapElements(Sprite* container, const std::vector<Ref<DisplayObject>>& elements) {
    for (DisplayObject* element : elements) {
        if (!container || !element)
            continue;
        const Point place = container->toLocal(element->toGlobal({}));
        container->add(element);
        element->setPosition(place);
    }
    return container;
}

} // namespace game
