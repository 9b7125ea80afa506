#pragma once

#include "match3/elements/puzzle/PuzzlePart.h"

namespace game {

/// One petal. Its origin is the middle of the puzzle; unturned, it is the right one of the two at the top.
class PuzzlePetalAnimation : public PuzzlePart {
public:
    static constexpr const char* LIGHT = "Light";

    explicit PuzzlePetalAnimation(std::string armatureId) : PuzzlePart(std::move(armatureId)) {}

    /// Lights up once, if it is idle.
    void highlight() {
        if (_state == IDLE)
            playSomeState(LIGHT);
    }

protected:
    void onAnimationComplete() override { _state == LIGHT ? play() : PuzzlePart::onAnimationComplete(); }
};

} // namespace game
