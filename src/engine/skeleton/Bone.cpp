/*
 * Gives the game a handle on a bone or slot. The sprite is made only when holder is first called;
 * from then on follow copies the pose's matrix, alpha and picture into it. For a slot with
 * pictures, _picture shows them until setDisplay puts the game's object in its place.
 */
#include "engine/skeleton/Bone.h"

#include "engine/skeleton/detail/Pose.h"
#include "engine/skeleton/detail/SlotPictures.h"

namespace eng {

Bone::Bone(std::shared_ptr<Pose> pose, Ref<Sprite> armatureDisplay, int bone, int slot)
    : _pose(std::move(pose)), _armatureDisplay(std::move(armatureDisplay)), _bone(bone), _slot(slot) {}

Point Bone::position() const {
    return _pose->bone(_bone).apply(Point{});
}

Sprite* Bone::holder() {
    if (_holder)
        return _holder;
    _holder = make<Sprite>();
    if (_slot != NO_SLOT && !_pose->rig().pictures(_slot).empty()) {
        _picture = make<Image>();
        _picture->setBlend(_pose->rig().data().slots[size_t(_slot)].blend);
        _holder->add(_picture);
    }
    // The holder takes the current pose before it enters the armature's display.
    follow();
    SlotPictures::replaceSlot(*_armatureDisplay, *_pose, _slot, _holder);
    return _holder;
}

DisplayObject* Bone::display() {
    holder();
    if (_picture)
        return _picture->texture() ? _picture.get() : nullptr;
    // The game may have moved its object to another parent; then it no longer counts as shown
    // here.
    return _own && _own->parent() == _holder ? _own.get() : nullptr;
}

Ref<DisplayObject> Bone::setDisplay(Ref<DisplayObject> object) {
    const Ref<DisplayObject> old = display();
    // With _picture empty, follow stops changing pictures. The call of display above has made sure
    // that _holder exists.
    if (const Ref<Image> picture = std::exchange(_picture, nullptr))
        _holder->remove(picture);
    if (old && old != object)
        _holder->remove(old);
    _own = object;
    if (object) {
        object->setPosition(0, 0);
        object->setScale(1);
        object->setRotation(0);
        object->setSkewX(0);
        object->setSkewY(0);
        // Placed at the bottom, below whatever else the game has added to the holder.
        _holder->addAt(object, 0);
    }
    return old;
}

void Bone::follow() {
    if (!_holder)
        return;
    _holder->setMatrix(_pose->bone(_bone));
    if (_slot != NO_SLOT)
        _holder->setAlpha(_pose->alpha(_slot));
    if (_picture)
        showPicture();
}

void Bone::showPicture() {
    const Rig::Picture* picture = _pose->picture(_slot);
    Texture* texture = picture ? picture->texture.get() : nullptr;
    // Size and matrix depend on the picture and are set only when the texture changes; the tint
    // can change without it.
    if (_picture->texture() != texture) {
        _picture->setTexture(texture);
        _picture->readSize();
        _picture->setMatrix(picture ? picture->onBone : Matrix{});
    }
    _picture->setTint(_pose->color(_slot));
}

} // namespace eng
