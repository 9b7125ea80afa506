#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The pointer of a blue super, centred on its origin. It lies outside the board, so it takes on the board's scale.
class BlueCursor : public ArmatureAnimation {
public:
    // The movements of its armature, which the marks on picked cells share.
    static constexpr const char* SHOW = "Blue5ActionCursorShow";
    static constexpr const char* IDLE = "Blue5ActionCursorIdle";
    static constexpr const char* HIDE = "Blue5ActionCursorHide";

    BlueCursor();
    void play() override { jumpAndPlay(SHOW); }

protected:
    void addToStageHandler() override;
};

} // namespace game
