#pragma once

#include "match3/host/LevelPlayer.h"
#include "match3/host/LevelSaves.h"
#include "match3/host/LevelShell.h"
#include "match3/host/LevelStats.h"
#include "match3/host/LevelTutorial.h"

#include <map>
#include <optional>
#include <set>
#include <vector>

namespace game {

// The least that a level needs around it, for tests and the robot. They keep in memory what
// they are told, open to whoever wants to set or read it.

/// Puts a fresh one of each into `levelHost()`.
void installStandIns();

class StandInPlayer : public LevelPlayer {
public:
    struct Record {
        int score = 0;
        int stars = 0;
        int wins = 0;
    };

    int life() const override { return lives; }
    int mirelLevel() const override { return currentLevel; }
    Extra craftBonus() const override { return {}; }
    bool takeJammedHelp(int level) override { return jammedLevel == level && std::exchange(jammedLevel, std::nullopt); }
    int getCurrentBoostToBossDamage() const override { return bossDamageBoost; }

    int getCountById(int id) const override { return stock.contains(id) ? stock.at(id) : 0; }
    void addToBooster(int id, int count) override { stock[id] += count; }

    void addLevelWin(int level, int score, int stars) override;
    int winCount(int level) const override { return records.contains(level) ? records.at(level).wins : 0; }
    int getLevelStars(int level) const override { return records.contains(level) ? records.at(level).stars : 0; }
    int getScoresSum() const override;

    int lives = 5;
    int currentLevel = 1001;
    int bossDamageBoost = 0;
    std::optional<int> jammedLevel;
    std::map<int, int> stock;
    std::map<int, Record> records;
};

class StandInSaves : public LevelSaves {
public:
    struct Ending {
        int level = 0;
        int score = 0;
        Result result = Result::Win;
        int stars = 0;
        friend bool operator==(const Ending&, const Ending&) = default;
    };

    void secureWin(const Win&) override {}
    void endGame(int level, int score, Result result, std::function<void()> onDone, int stars) override;
    void submitScore(int sumOfScores) override { submittedScore = sumOfScores; }

    std::vector<Ending> endings;
    int submittedScore = 0;
};

/// Teaches nothing. While `shown` it lets the player touch the `touchable` cells only.
class StandInTutorial : public LevelTutorial {
public:
    bool hasTutorIn(const LevelParams&) const override { return shown; }
    bool hasInstance() const override { return shown; }
    bool onScreen() const override { return shown; }
    bool canTouchCell(Slot slot) const override { return touchable.contains(slot); }
    bool isFreeBooster(int boosterId) const override { return shown && boosterId == freeBooster; }
    void destroyHelper(bool) override { shown = false; }

    bool shown = false;
    std::set<Slot> touchable;
    int freeBooster = BOOSTER_NONE;
};

/// There is no map: leaving a level only disposes its screen.
class StandInShell : public LevelShell {
public:
    void leaveLevel() override;
    void levelWin(Win win) override { lastWin = std::move(win); }
    void levelLose(const std::string&, int level) override { lastLoss = level; }
    void beatRecordOrProgress(int, int score) override { comparedScore = score; }
    void checkCrossPromoOffers() override {}
    void removeSpinner() override {}
    void disableSleep(const std::string& tag) override;
    void enableSleep(const std::string& tag) override;

    std::optional<Win> lastWin;
    std::optional<int> lastLoss;
    int comparedScore = 0; ///< with those of friends

private:
    std::set<std::string> _awakeFor;
};

/// Sends nothing; keeps the names of the events.
class StandInStats : public LevelStats {
public:
    void levelStart(const LevelReport&) override { events.push_back("levelStart"); }
    void levelRestart(const LevelReport&) override { events.push_back("levelRestart"); }
    void levelWin(const LevelReport&) override { events.push_back("levelWin"); }
    void levelLose(const LevelReport&) override { events.push_back("levelLose"); }
    void levelAbort(const LevelReport&) override { events.push_back("levelAbort"); }
    void incReplay(int) override { events.push_back("incReplay"); }
    void boosterUsed(int) override { events.push_back("boosterUsed"); }
    void resourceSpent(const std::string&, const std::string&, int) override { events.push_back("resourceSpent"); }

    std::vector<std::string_view> events;
};

} // namespace game
