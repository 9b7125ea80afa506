#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

#include <string>

namespace game {

/// How a level stands at one of its moments.
struct LevelReport {
    int level = 0;
    std::string gameType;
    int percent = 0; ///< of the goals
    int limit = 0;   ///< moves or seconds in all
    int left = 0;
    bool tutorial = false;
};

/// The analytics events of a level.
class LevelStats : public Object {
public:
    static constexpr const char* FROM_SCREEN_GAME = "screen_game";

    virtual void levelStart(const LevelReport& report) = 0;
    virtual void levelRestart(const LevelReport& report) = 0;
    virtual void levelWin(const LevelReport& report) = 0;
    virtual void levelLose(const LevelReport& report) = 0;
    virtual void levelAbort(const LevelReport& report) = 0;
    virtual void incReplay(int level) = 0;

    virtual void boosterUsed(int boosterId) = 0;
    virtual void resourceSpent(const std::string& from, const std::string& item, int count) = 0;
};

} // namespace game
