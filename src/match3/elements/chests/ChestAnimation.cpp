#include "match3/elements/chests/ChestAnimation.h"

#include "assets/TesselAtlas.h"
#include "engine/skeleton/Bone.h"
#include "rules/FruitList.h"

namespace game {

namespace {

constexpr Color MASK_COLORS[COLOR_COUNT + 1] = {0x000000, 0xFD2927, 0xF8C39D, 0xFEE200, 0x0AD900, 0x39E3FC, 0xC242E1};

} // namespace

ChestAnimation::ChestAnimation(int color, OnComplete onOpened)
    : StagedSkin(TesselAtlas::ATLAS_CHEST, "AnimBox", IDLE, CHANGES) {
    _colorFix = isColor(color) ? color : COLOR_NONE;
    _onComplete = std::move(onOpened);
}

void ChestAnimation::made() {
    construct();
    for (const char* bone : {"MaskA", "MaskB", "MaskC", "MaskD"})
        tintMask(bone);
}

/// A bone puts what it is given on its origin, so a sprite keeps the picture in its place.
void ChestAnimation::tintMask(const char* boneName) {
    Bone* bone = armature ? armature->bone(boneName) : nullptr;
    const auto* plain = bone ? dynamic_cast<const Image*>(bone->display()) : nullptr;
    if (!plain || !plain->texture())
        return;
    const auto tinted = make<Image>(plain->texture());
    tinted->setTint(MASK_COLORS[_colorFix]);
    tinted->setScaleX(plain->scaleX());
    tinted->setScaleY(plain->scaleY());
    tinted->setPosition(plain->position());
    tinted->setPivot(plain->pivotX(), plain->pivotY());
    const auto holder = make<Sprite>();
    holder->add(tinted);
    bone->setDisplay(holder);
}

void ChestAnimation::onAnimationComplete() {
    StagedSkin::onAnimationComplete();
    if (_state == CHANGE2)
        std::exchange(_onComplete, {})();
}

} // namespace game
