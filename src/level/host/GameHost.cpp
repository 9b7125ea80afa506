#include "level/host/GameHost.h"

#include "analytics/ReplayData.h"
#include "analytics/Stat.h"
#include "device/GameService.h"
#include "device/SleepLocks.h"
#include "level/host/GameDialogs.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelPlayer.h"
#include "match3/host/LevelSaves.h"
#include "match3/host/LevelShell.h"
#include "match3/host/LevelStats.h"
#include "player/User.h"
#include "player/model/Game.h"
#include "player/model/UserBoosters.h"
#include "player/model/UserLevels.h"
#include "server/Connection.h"
#include "shell/CrossPromo.h"
#include "shell/Display.h"
#include "shell/LevelFollowUp.h"
#include "ui/root/BackLoading.h"

namespace game {

namespace {

class GamePlayer : public LevelPlayer {
    int life() const override { return player().life(); }
    int mirelLevel() const override { return player().mirel_level(); }
    Extra craftBonus() const override { return {player().craft_move_bonus, player().craft_time_bonus}; }
    bool takeJammedHelp(int level) override {
        User& user = player();
        if (!user.acceptedJammedHelp || user.acceptedJammedLevel != level)
            return false;
        user.haveHelpOnJammedLevel.clear();
        user.acceptedJammedHelp = false;
        return true;
    }
    int getCurrentBoostToBossDamage() const override { return UserBoosters::getCurrentBoostToBossDamage(); }

    int getCountById(int id) const override { return UserBoosters::getCountById(id); }
    void addToBooster(int id, int count) override { UserBoosters::addToBooster(id, count); }

    void addLevelWin(int level, int score, int stars) override { UserLevels::addLevelWin(level, score, stars); }
    int winCount(int level) const override {
        return UserLevels::getLevelRecord(level).value_or(LevelRecord()).win_count;
    }
    int getLevelStars(int level) const override { return UserLevels::getLevelStars(level); }
    int getScoresSum() const override { return UserLevels::getScoresSum(); }
};

class GameSaves : public LevelSaves {
    static_assert(static_cast<int>(Result::Win) == Game::END_GAME_WIN &&
                  static_cast<int>(Result::LoseMove) == Game::END_GAME_LOSE_MOVE &&
                  static_cast<int>(Result::LoseTime) == Game::END_GAME_LOSE_TIME);

    void secureWin(const Win& win) override {
        Connection::secureWin(win.level, win.score, win.stars, win.boosters);
    }
    void endGame(int level, int score, Result result, std::function<void()> onDone, int stars) override {
        const auto answer = [onDone] {
            if (onDone)
                onDone();
        };
        Connection::endGame(level, score, static_cast<int>(result), answer, stars);
    }
    void submitScore(int sumOfScores) override { GameService::instance().submitScore(sumOfScores); }
};

class GameShell : public LevelShell {
    void leaveLevel() override { Display::leaveLevel(); }
    void levelWin(Win win) override {
        Display::whenMapReady([win] {
            if (MineFace* mine = Display::mineLocation())
                mine->meGo(win.level);
            LevelFollowUp::levelWin(win.gameType, win.level, win.score, win.opensLocation);
        });
    }
    void levelLose(const std::string& gameType, int level) override { LevelFollowUp::levelLose(gameType, level); }
    void beatRecordOrProgress(int level, int score) override { LevelFollowUp::beatRecordOrProgress(level, score); }
    void checkCrossPromoOffers() override { CrossPromo::instance().checkDoneOffers(); }
    void removeSpinner() override { BackLoading::removeSpinner(); }
    void disableSleep(const std::string& tag) override { SleepLocks::disableSleep(tag); }
    void enableSleep(const std::string& tag) override { SleepLocks::enableSleep(tag); }
};

class GameStats : public LevelStats {
    using Report = const LevelReport&;

    void levelStart(Report r) override { Stat::levelStart(r.level, r.gameType, r.limit, r.tutorial); }
    void levelRestart(Report r) override { Stat::levelRestart(r.level, r.gameType, r.limit, r.left, r.tutorial); }
    void levelWin(Report r) override { Stat::levelWin(r.level, r.gameType, r.limit, r.left, r.tutorial); }
    void levelLose(Report r) override { Stat::levelLose(r.level, r.gameType, r.percent, r.limit, r.left, r.tutorial); }
    void levelAbort(Report r) override {
        Stat::levelAbort(r.level, r.gameType, r.percent, r.limit, r.left, r.tutorial);
    }
    void incReplay(int level) override { ReplayData::incReplay(level); }
    void boosterUsed(int boosterId) override { Stat::boosterUsed(boosterId); }
    void resourceSpent(const std::string& from, const std::string& item, int count) override {
        Stat::resourceSpent(from, item, count);
    }
};

} // namespace

void installGameHost() {
    LevelHost& host = levelHost();
    host.player = make<GamePlayer>();
    host.saves = make<GameSaves>();
    host.dialogs = make<GameDialogs>();
    host.shell = make<GameShell>();
    host.stats = make<GameStats>();
}

} // namespace game
