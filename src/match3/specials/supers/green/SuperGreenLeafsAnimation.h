#pragma once

#include "match3/specials/supers/SuperArmature.h"
#include "rules/FruitConstants.h"

namespace game {

/// A whirl of leaves on the ray of a green super. Unturned, it flies to the left.
class SuperGreenLeafsAnimation : public SuperArmature {
public:
    explicit SuperGreenLeafsAnimation(OnComplete onFinish = {})
        : SuperArmature(TesselAtlas::SKELETON_SUPER_GREEN_LEAFS, "Green5ActionLeafs", {}, ANIM_SCALE,
                        std::move(onFinish)) {}

protected:
    void addToStageHandler() override {
        SuperArmature::addToStageHandler();
        armatureClip->setPosition(SHIFT);
    }

private:
    static constexpr Point SHIFT{17, 15};
};

} // namespace game
