#pragma once

#include "kit/LevelTest.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/PlayedLevel.h"

namespace kit {

/// For what acts once a turn: here a move can be spent without touching the board, so no new piece disturbs a drawing.
class IdleMoveTest : public LevelTest {
protected:
    using LevelTest::LevelTest;

    /// With a spare move beside it, so that it is never reshuffled.
    void playStill(std::string_view drawing, std::string_view extraJson = "{}") {
        play(withSpareMove(drawing), extraJson);
    }

    void beginIdleMove() {
        game().loseCondition()->stepDone();
        game::PlayedLevel::instance()->wasSwap = true;
        game().skipStep();
    }
    void idleMove(int times = 1) {
        for (int move = 0; move < times; ++move) {
            beginIdleMove();
            settle();
        }
    }

    template <class Kind>
    Kind& the(game::Slot slot) const {
        return dynamic_cast<Kind&>(*at(slot));
    }
    int count(int type) const { return static_cast<int>(field().getFruitsByType(type).size()); }
};

} // namespace kit
