#pragma once

#include "match3/specials/supers/SuperArmature.h"

namespace game {

/// The comet of a violet super on one piece. It comes from above; its origin is its foot.
class Purple5Action : public SuperArmature {
public:
    explicit Purple5Action(OnComplete onComplete = {})
        : SuperArmature(TesselAtlas::SKELETON_SUPER_PURPPLE_ACTION, "Purpple5Action", "Purpple5Action", 1,
                        std::move(onComplete)) {}

protected:
    void addToStageHandler() override {
        SuperArmature::addToStageHandler();
        armatureClip->setPivotY(armatureClip->boundsIn(armatureClip).bottom());
        armatureClip->setX(SHIFT);
    }

private:
    static constexpr double SHIFT = 14;
};

} // namespace game
