#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The mark on a cell that was picked for a blue meteor. It appears, then idles until it is disposed or hidden.
class BlueSelect : public ArmatureAnimation {
public:
    BlueSelect();

    void playIdle();
    /// Afterwards it removes itself.
    void playHide(); ///< nothing here calls it

protected:
    void made() override;
    void addToStageHandler() override;
};

} // namespace game
