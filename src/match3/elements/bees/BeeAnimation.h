#pragma once

#include "assets/TesselAtlas.h"
#include "engine/skeleton/Bone.h"
#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The skin of a bee: it hovers endlessly, and shows the text of the bee's lives on its plate.
class BeeAnimation : public ArmatureAnimation {
public:
    explicit BeeAnimation(DisplayObject* livesText)
        : ArmatureAnimation(TesselAtlas::ATLAS_BEE_ANIMATION, TesselAtlas::ATLAS_BEE_ANIMATION), _livesText(livesText) {
    }

protected:
    void addToStageHandler() override {
        ArmatureAnimation::addToStageHandler();
        if (const auto plate = armature->slot("ContainerBeeCounter"); plate && _livesText) {
            _livesText->setPosition(plate->position());
            armatureClip->add(_livesText.get());
        }
    }
    void onAnimationComplete() override {}

private:
    Weak<DisplayObject> _livesText;
};

} // namespace game
