#include "SuperTest.h"
#include "kit/Packs.h"
#include "match3/cascade/fall/TaskFall.h"

namespace game {
namespace {

class SupersWithArt : public SuperTest {
protected:
    SupersWithArt() : SuperTest(kit::withPacks()) { kit::loadBoardPacks(); }

    /// Sets a super off, and aims it when it asks, until the player may move or the time is over.
    void setOff(const std::string& color, const char* level, double limitMs) {
        playAmong(color == "r" || color == "w" ? "gbv" : "rwy",
                  {{MIDDLE, color + "S"}, {{5, 4}, color == "v" || color == "y" ? "vS" : ""}}, level);
        stopWatching();
        const auto began = nowMs();
        if (color == "v") {
            Finger::drag(MIDDLE, {5, 4});
        } else {
            game().taskManager()->addTask(make<TaskFall>(), 1);
            startHit(MIDDLE);
        }
        for (int taps = 0; static_cast<double>(nowMs() - began) < limitMs; ++taps) {
            step(100);
            if (const Task* task = game().taskManager()->currentTask(); task && task->role() == Task::Role::SuperAim)
                Finger::tap(Slot::fromIndex(taps * 7 % FIELD_MAX_CELLS));
        }
    }

    int effectsShown() const { return field().animationLayer()->count() + field().animationBackLayer()->count(); }
};

constexpr const char* LEVELS[] = {"{}", R"({"gameType": "boss", "bossHitPoints": 900, "victory": {"1": 1, "4": 1}})"};
/// Violet stands for a pair; the one beside the yellow super goes off, too.
constexpr const char* COLORS[] = {"r", "w", "y", "g", "b", "v"};

TEST_F(SupersWithArt, EveryEffectFindsItsArtAndTakesItAwayAgain) {
    for (const char* level : LEVELS) {
        for (const char* color : COLORS) {
            setOff(color, level, 25'000);
            EXPECT_EQ(currentTask(), "TaskWait") << color;
            EXPECT_EQ(effectsShown(), 0) << color;
        }
    }
    for (const char* missing : {"not found", "not created", "no texture"})
        EXPECT_EQ(complaints(missing), 0) << missing;
}

TEST_F(SupersWithArt, WhatAMeteorHidIsSeenAgainUnlessItIsOnItsWayToAGoal) {
    playAmong("rwy", {{MIDDLE, "bS"}, {{0, 0}, "+maple2"}}, R"({"victory": {"1": 99, "2": 99, "3": 99}})");
    const Fruit* covered = at({0, 0});
    const Fruit* collected = at({2, 0});
    hit(MIDDLE);
    for (const Slot slot : {Slot(4, 0), Slot(0, 0), Slot(2, 0)})
        tap(slot);
    ASSERT_TRUE(stepUntil([&] { return !collected->slot(); }, 2000));
    EXPECT_EQ(covered->alpha(), 0);
    step(350);
    EXPECT_EQ(covered->alpha(), 1);
    EXPECT_FALSE(collected->disposed());
    EXPECT_EQ(collected->alpha(), 0);
}

TEST_F(SupersWithArt, ALevelCanBeLeftAtAnyMomentOfAnEffect) {
    for (const char* color : COLORS) {
        for (const double ms : {100, 300, 600, 1000, 1800}) {
            setOff(color, LEVELS[1], ms);
            game().restartLevel();
            settle();
            takeTasks();
            step(3000);
            EXPECT_EQ(takeTasks(), std::vector<std::string>()) << color << ms;
            EXPECT_EQ(game().bonusSuperScore(), 0);
        }
    }
}

} // namespace
} // namespace game
