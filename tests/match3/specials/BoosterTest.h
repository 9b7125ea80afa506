#pragma once

#include "kit/LevelTest.h"
#include "match3/specials/boosters/FieldStateBooster.h"
#include "standin/Finger.h"

#include <algorithm>

namespace game {

/// A level in which the single steps of a booster's use can be taken.
class BoosterTest : public kit::LevelTest {
protected:
    using LevelTest::LevelTest;

    /// From a stock of two.
    void choose(int boosterId) {
        player().stock[boosterId] = 2;
        boosters().press(boosterId);
        settle();
    }
    /// Returns at once, in the middle of what the booster does.
    void apply(Slot target) {
        Finger::tap(target);
        stepFrames(2);
        boosters().onBoosterApplyHandler();
    }
    /// Applies the whole booster; the tornado takes `target` first and (0, 0) second.
    void strike(int boosterId, Slot target) {
        choose(boosterId);
        apply(target);
        if (boosterId != BOOSTER_TORNADO)
            return;
        ASSERT_TRUE(stepUntil([&] { return !at(target); }, TURN_LIMIT_MS));
        apply({0, 0});
    }
    /// The tasks that were started since the last call, up to the first fall.
    std::vector<std::string> tasksUntilFall() {
        runUntil("TaskFall");
        stepFrames(1);
        return takeTasks();
    }
    BoosterControls& boosters() const { return screen().boosters(); }
};

} // namespace game
