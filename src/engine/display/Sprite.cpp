/*
 * Keeps an ordered list of children together with each child's link to its parent. Adding and
 * removing change the list and the link first; then updateStage() marks the subtree and tells its
 * objects that they have reached or left the stage. Handlers and overrides may change the tree
 * meanwhile, so the loops that remove, dispose or emit work on copies that hold their objects.
 */
#include "engine/display/Sprite.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/render/Screen.h"
#include "engine/render/detail/DrawList.h"

#include <algorithm>
#include <limits>

namespace eng {

Sprite::Sprite() {
    _paintAs = PaintAs::Sprite;
}

Sprite::~Sprite() {
    // Others may still hold a child, so it must not go on pointing to this sprite. No events are
    // raised here.
    for (DisplayObject* child : _children) {
        child->_parent = nullptr;
        if (child->_onStage)
            markStage(*child, false, nullptr);
    }
}

// Adding

void Sprite::add(Ref<DisplayObject> child) {
    // addAt() brings this index down to the end of the list; a child that is already here moves to
    // the end.
    addAt(std::move(child), std::numeric_limits<int>::max());
}

void Sprite::addAt(Ref<DisplayObject> child, int index) {
    if (!child)
        return logWarning("Sprite: there is no child to add");
    // Adding the sprite to itself or to something inside it would close a loop of parents.
    if (child->asSprite() && child->asSprite()->contains(this))
        return;
    // Moving a present child raises no stage events, and the qualified call passes by any override
    // of setIndex().
    if (child->_parent == this)
        return Sprite::setIndex(child, index);

    if (child->_parent) {
        // The old parent's overrides see the child go, but the stage events wait until it is known where it arrives.
        child->_changingParent = true;
        guarded([&] { child->_parent->remove(child); });
        child->_changingParent = false;
        // An override of remove() may have left the child where it was; it must not stand in two
        // lists.
        if (child->_parent)
            child->_parent->unlink(*child);
    }
    // Clamped only now, because the removal may have changed the count. With 3 children, 9 becomes
    // 3.
    _children.insert(_children.begin() + std::clamp(index, 0, count()), child);
    child->_parent = this;
    child->revive();
    // Needs the new parent to be set, as it reads the stage state there. A child moved from one
    // place on the stage to another keeps its mark, so it gets no events.
    updateStage(*child);
}

void Sprite::setIndex(DisplayObject* child, int index) {
    const int present = indexOf(child);
    if (present < 0)
        return logWarning("Sprite: only a child has an index to set");
    const auto from = _children.begin() + present;
    const auto to = _children.begin() + std::clamp(index, 0, count() - 1);
    // Rotating just the span between both places keeps the order of the others: in A B C D, moving
    // index 0 to 2 gives B C A D.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
}

// Removing

void Sprite::remove(DisplayObject* child, bool dispose) {
    if (const int index = indexOf(child); index >= 0)
        removeAt(index, dispose);
}

void Sprite::removeAt(int index, bool dispose) {
    // The reference keeps the child alive for the events and dispose() once the list has let go of
    // it.
    const Ref<DisplayObject> child = at(index);
    if (!child)
        return;
    unlink(*child);
    if (!child->_changingParent)
        updateStage(*child);
    if (dispose)
        child->dispose();
}

void Sprite::removeRange(int begin, int end, bool dispose) {
    begin = std::max(begin, 0);
    if (end < 0 || end >= count())
        end = count() - 1;
    if (begin > end)
        return;
    // A handler may drop the last other reference to this sprite. The loop goes by child, not by
    // index, since handlers may also shift the list; a child that has already left is passed over.
    const Ref<Sprite> held = this;
    for (DisplayObject* child : std::vector(_children.begin() + begin, _children.begin() + end + 1))
        remove(child, dispose);
}

void Sprite::removeAll(bool dispose) {
    removeRange(0, -1, dispose);
}

void Sprite::unlink(DisplayObject& child) {
    child.keepForTurn();
    // indexOf() finds only objects whose parent is this sprite, so the link is cleared after the
    // erasing.
    if (const int index = indexOf(&child); index >= 0)
        _children.erase(_children.begin() + index);
    child._parent = nullptr;
}

void Sprite::disposeChildren() {
    _flat.reset();
    // Restoring the former value at the end keeps the flag set when this call is nested in
    // another.
    const bool wasDisposing = std::exchange(_disposingChildren, true);
    for (DisplayObject* child : std::vector(_children)) {
        // Disposing of an earlier child may already have taken this one away.
        if (child->_parent == this)
            guarded([child] { child->dispose(); });
        // A child that keeps itself alive by leaving out the base's dispose() still leaves.
        if (child->_parent == this) {
            unlink(*child);
            updateStage(*child);
        }
    }
    _disposingChildren = wasDisposing;
}

// The stage events

void Sprite::markStage(DisplayObject& object, bool onStage, std::vector<Ref<DisplayObject>>* marked) {
    // With a list, objects are collected parent first, to be told later. Without one, the state
    // counts as told at once and no event follows.
    object._onStage = onStage;
    if (marked)
        marked->push_back(&object);
    else
        object._toldOnStage = onStage;
    if (const Sprite* sprite = object.asSprite())
        for (DisplayObject* child : sprite->_children)
            markStage(*child, onStage, marked);
}

void Sprite::updateStage(DisplayObject& top) {
    const bool onStage = top._parent && top._parent->_onStage;
    if (onStage == top._onStage)
        return;
    constexpr size_t USUAL_SUBTREE = 16;
    std::vector<Ref<DisplayObject>> marked;
    marked.reserve(USUAL_SUBTREE);
    // The whole subtree is marked before the first handler runs. If that handler takes a newly
    // added object off again before its turn, the state it was told and its present one are both
    // false, and it gets neither event.
    markStage(top, onStage, &marked);
    // Handlers may change the tree. Telling each object only what is news to it keeps its two events alternating.
    for (DisplayObject* object : marked)
        if (std::exchange(object->_toldOnStage, object->_onStage) != object->_onStage)
            object->emit(object->_onStage ? ADDED_TO_STAGE : REMOVED_FROM_STAGE);
}

// Looking for children

DisplayObject* Sprite::at(int index) const {
    if (index >= 0 && index < count())
        return _children[index];
    logWarning("Sprite: there is no child at " + std::to_string(index));
    return nullptr;
}

int Sprite::indexOf(const DisplayObject* child) const {
    if (!child || child->_parent != this)
        return -1;
    const auto found = std::find(_children.begin(), _children.end(), child);
    return found == _children.end() ? -1 : static_cast<int>(found - _children.begin());
}

DisplayObject* Sprite::find(std::string_view name) const {
    for (DisplayObject* child : _children)
        if (child->name() == name)
            return child;
    return nullptr;
}

bool Sprite::contains(const DisplayObject* object) const {
    // Climbs from the object towards the top, so null is contained nowhere.
    while (object && object != this)
        object = object->_parent;
    return object != nullptr;
}

// Drawing, touching and measuring

void Sprite::flatten() {
    // The old drawing is replaced only once the new one is complete, so an exception leaves it in
    // place.
    auto flat = std::make_unique<DrawList>();
    screen().flatten(*this, *flat);
    _flat = std::move(flat);
}

void Sprite::unflatten() {
    _flat.reset();
}

// Asks from the last child, drawn in front, to the first, and leaves the one found in _hit.
bool Sprite::hits(Point local) {
    // An override of hits() further down may change the tree, hence the index that is checked anew.
    for (int index = count() - 1; index >= 0; index = std::min(index, count()) - 1) {
        const Ref<DisplayObject> child = _children[index];
        if (!child->_visible || !child->_touchable)
            continue;
        const Matrix placement = child->matrix();
        // A child scaled to 0 has no inverse and takes no touch. Otherwise the point is brought
        // into its coordinates: for a child merely moved to x = 10, 12 becomes 2.
        if (placement.determinant() != 0 && (_hit = child->hitTest(placement.inverse().apply(local))))
            return true;
    }
    return false;
}

Rect Sprite::contentBounds(const Matrix& toSpace) const {
    std::optional<Rect> all;
    for (const DisplayObject* child : _children) {
        const Rect bounds = child->boundsUnder(toSpace * child->matrix());
        all = all ? enclosing(*all, bounds) : bounds;
    }
    return all.value_or(DisplayObject::contentBounds(toSpace));
}

} // namespace eng
