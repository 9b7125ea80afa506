// The ends of a level: the win with its winner bonus, the loss, and leaving.

#include "match3/turn/FruitGame.h"

#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/sound/SoundManager.h"
#include "engine/base/Callback.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/ColorWords.h"
#include "match3/animations/Flourish.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/host/LevelDialogs.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelPlayer.h"
#include "match3/host/LevelSaves.h"
#include "match3/host/LevelShell.h"
#include "match3/host/LevelStats.h"
#include "match3/play/LevelState.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/OnItsWay.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"
#include "match3/screen/LevelScreen.h"
#include "match3/turn/FieldWinAnimation.h"
#include "match3/turn/bonus/TaskStartWinnerBonus.h"
#include "rules/LevelParams.h"
#include "state/PlaySeries.h"
#include "ui/animation/ArmatureAnimation.h"

namespace game {

namespace {

constexpr double BANNER_SCALE = 0.6;
constexpr double WIN_BANNER_DELAY_MS = 1000;
constexpr int FIRST_WIN_BOOSTERS = 3;
constexpr int SERIES_FOR_LOGIN_PROMPT = 3;

/// A player who keeps losing or leaving, or has no life left, may want the help of friends.
void offerLogin(const char* seriesName, int series) {
    const int life = levelHost().player->life();
    const bool canShow = levelHost().dialogs->canShowLoginPrompt();
    Log::add("[FruitGame]", seriesName, series, "life=", life, "isCanShow=", canShow);
    if ((series >= SERIES_FOR_LOGIN_PROMPT || life <= 0) && canShow)
        levelHost().dialogs->queueLoginPrompt();
}

/// Without a bonus nothing else happens from the last goal to the banner.
void showFireworks() {
    constexpr double FIRST = 0.55, STEP = 0.22; ///< seconds; what wins the level is still on its way to the goal
    for (int i = 0; i < FIELD_MAX_SIZE; ++i) {
        const Slot slot((4 * i + 1) % FIELD_MAX_SIZE, (5 * i + 2) % FIELD_MAX_SIZE);
        Flourish::showIn(FIRST + i * STEP, colorWord(1 + i % COLOR_COUNT) + "Firework", slot.center());
    }
}

void checkCrossPromoOfferList() {
    Log::n("[FruitGame]::checkCrossPromoOfferList");
    levelHost().shell->checkCrossPromoOffers();
}

/// For dialogs and replies, which may come when this game is over.
Callback<> whileLevelLasts(std::function<void()> action) {
    return {std::move(action), levelOwner()};
}

} // namespace

LevelReport FruitGame::report() const {
    return {.level = levelNumber(),
            .gameType = type(),
            .percent = _victoryCondition ? _victoryCondition->completePercent() : 0,
            .limit = _loseCondition ? _loseCondition->start() : 0,
            .left = _loseCondition ? _loseCondition->left() : 0,
            .tutorial = _hasTutorial};
}

/// What lands while the level is lost wins it when the player goes on.
void FruitGame::checkVictory() {
    if (!_isGameWin && !_isGameLose && !_isOver && _taskManager && _victoryCondition->check())
        runWinnerBonus();
}

/// The cascade that has met the last goal plays to its end first, as all of it stands above the cycle.
void FruitGame::runWinnerBonus() {
    _field->resetCloseArea();
    _taskManager->addUrgentTask(make<TaskStartWinnerBonus>(), TaskManager::CYCLE_PRIORITY);
    _taskManager->addUrgentTask(make<TaskFall>(), TaskManager::CYCLE_PRIORITY);
    _isGameWin = true;
    _screen->lockBtnExit();
    holdClock(ClockHold::Win, true);
    cancelBooster(); // ends the player's wait, too
    if (_screen->checkUseSpecialItem() && _taskManager->isPlay()) {
        stop(); // the super that the player was to aim starts anew, and aims itself
        resume();
    }
    secureWin();
}

void FruitGame::startWinnerBonus() {
    _isWinnerBonus = true;
    Log::add("[FruitGame]::startWinnerBonus");
    levelHost().shell->disableSleep(WINNER_BONUS_LOCK);
    _screen->boosters().lockBoosters();
    playSeries().stepsLeftWhenWin = _loseCondition->left();
    if (_isBossGame && !_screen->isBossBonusMode()) {
        _screen->setBossBonusMode();
        updateScores();
    }
    DimensionManager::disableRotation();

    if (_loseCondition->left() <= 0 && _field->getAllWithActivationFruits().empty())
        return showFireworks();
    try {
        if (const Ref<DisplayObject> title = levelHost().dialogs->makeWinnerBonusTitle())
            showBanner(*title);
    } catch (const std::exception& error) {
        Autolog::sendLogToServer("PopupMagification_error", error);
    }
}

void FruitGame::secureWin() {
    LevelSaves::Win win{levelNumber(), levelScore(), _params->getStars(calcScores())};
    if (_winBooster != BOOSTER_NONE)
        win.boosters.assign(FIRST_WIN_BOOSTERS, _winBooster);
    levelHost().saves->secureWin(win);
}

/// It covers the numbers of the last match, and whatever is still to fly.
void FruitGame::showBanner(DisplayObject& banner) {
    Sprite& layer = *_field->textLayer();
    banner.setScale(BANNER_SCALE);
    banner.setPosition(layer.toLocal(DimensionManager::screenCenter()));
    layer.add(&banner);
}

void FruitGame::gameWin() {
    playSeries().countWin();
    FieldWinAnimation::play();
    Log::add("[FruitGame]::gameWin");
    LevelReport won = report();
    won.left = playSeries().stepsLeftWhenWin;
    levelHost().stats->levelWin(won);

    stop();
    _taskManager->destroy();
    _isGameWin = _isOver = true;
    after(
        WIN_BANNER_DELAY_MS, [this] { showWinBanner(); }, levelOwner());
    recordWin();
}

void FruitGame::recordWin() {
    LevelHost& host = levelHost();
    const int level = levelNumber();
    const int percent = calcScores();
    const int score = levelScore();
    const int stars = _params->getStars(percent);

    _resultReceived = _nextStepPending = false;
    host.player->addLevelWin(level, score, stars);
    host.saves->submitScore(host.player->getScoresSum());
    if (_winBooster != BOOSTER_NONE && host.player->winCount(level) == 1) {
        Log::i("[FruitGame]::gameWin", "Add First Free Booster After Tutorial", _winBooster);
        host.player->addToBooster(std::exchange(_winBooster, BOOSTER_NONE), FIRST_WIN_BOOSTERS);
    }
    checkCrossPromoOfferList();

    const auto onResult = [this] {
        _resultReceived = true;
        if (std::exchange(_nextStepPending, false))
            gameWinNextStep();
    };
    host.saves->endGame(level, score, LevelSaves::Result::Win, whileLevelLasts(onResult), stars);
    host.shell->beatRecordOrProgress(level, score);
}

void FruitGame::showWinBanner() {
    try {
        if (const auto banner = levelHost().dialogs->makeWinBanner(whileLevelLasts([this] { gameWinNextStep(); })))
            return showBanner(*banner);
    } catch (const std::exception& error) {
        Log::w(LOG_CH, "No PopupWin", error);
    }
    gameWinNextStep();
    checkCrossPromoOfferList();
}

void FruitGame::gameWinNextStep() {
    if (!_resultReceived) {
        Log::add(LOG_CH, "No response user from server! wait for that");
        _nextStepPending = true;
        return;
    }
    Log::add(LOG_CH, "gameWinNextStep", levelNumber(), calcScores());
    const LevelShell::Win win{type(), levelNumber(), levelScore(), _firstGame};
    quit();
    levelHost().shell->levelWin(win);
}

void FruitGame::gameLose() {
    Log::i(LOG_CH, "Game Lose");
    playSeries().countLoss(levelNumber());
    Log::w(LOG_CH, "GAME LOSE");
    _taskManager->destroy();
    _loseCondition->stopTime();
    sendGameLose();

    levelHost().dialogs->showLoss({.levelNumber = levelNumber(),
                                   .score = levelScore(),
                                   .boss = _isBossGame,
                                   .ifLoseLevel = whileLevelLasts([this] { _lossReportPending = true; }),
                                   .quit = whileLevelLasts([this] { quit(); }),
                                   .restartLevel = whileLevelLasts([this] { restartLevel(); })});
    offerLogin("[gameLose] seriesLoss=", playSeries().seriesLoss);
}

void FruitGame::sendGameLose() {
    if (_isOver)
        return;
    levelHost().stats->levelLose(report());
    const int collected = _victoryCondition->count();
    endLostGame(collected == 0 ? 1 : collected, {});
}

/// Goals that land behind the question whether to leave, or just after it, win the level: then it goes on to its win.
/// Until all has landed, the board rests.
void FruitGame::exitGame() {
    if (_isOver)
        return;
    if (OnItsWay::any()) {
        _screen->lockBtnExit();
        if (_taskManager->isPlay())
            stop();
        call(
            0, [this] { exitGame(); }, levelOwner());
        return;
    }
    if (_isGameWin)
        return resume();
    levelHost().stats->levelAbort(report());
    endLostGame(_victoryCondition ? _victoryCondition->count() : -1, whileLevelLasts([this] { quit(); }));
    offerLogin("[exitGame] seriesExit=", playSeries().seriesExit);
}

void FruitGame::endLostGame(int score, std::function<void()> onDone) {
    _isOver = true;
    const bool byMoves = _params && _params->loseType == LOSE_TYPE_STEP;
    levelHost().saves->endGame(
        levelNumber(), score, byMoves ? LevelSaves::Result::LoseMove : LevelSaves::Result::LoseTime, std::move(onDone));
}

void FruitGame::quit() {
    keepForTurn();
    const std::string gameType = type();
    const int level = levelNumber();
    ++playSeries().seriesExit;
    _isWinnerBonus = false;

    LevelShell& shell = *levelHost().shell;
    shell.enableSleep(WINNER_BONUS_LOCK);
    SoundManager::musicFadeOut(); // first, or it would silence the music that the map asks for
    shell.leaveLevel();
    if (std::exchange(_lossReportPending, false))
        shell.levelLose(gameType, level);
    ArmatureAnimation::disposeFieldSkeletons();
}

} // namespace game
