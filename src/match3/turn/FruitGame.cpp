#include "match3/turn/FruitGame.h"

#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/util/Printable.h"
#include "core/util/Randomizer.h"
#include "engine/base/Error.h"
#include "engine/formats/Numbers.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/cascade/LateTasks.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelPlayer.h"
#include "match3/host/LevelShell.h"
#include "match3/host/LevelStats.h"
#include "match3/host/LevelTutorial.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/play/LevelState.h"
#include "match3/play/TaskManager.h"
#include "match3/screen/LevelScreen.h"
#include "match3/search/FillSuggest.h"
#include "match3/turn/BoosterChoice.h"
#include "match3/turn/cycle/TurnCycle.h"
#include "match3/turn/goals/Goals.h"
#include "match3/turn/start/BoardBuilder.h"
#include "match3/turn/start/StartBoard.h"
#include "player/catalog/LocationList.h"
#include "rules/LevelParams.h"

#include <algorithm>

namespace game {

namespace {

template <class Part>
void destroyPart(Ref<Part>& part) {
    if (!part)
        return;
    part->keepForTurn(); // the level often ends from inside one of its parts
    part->destroy();
    part = nullptr;
}

/// So that an error report shows the board that the level began with.
void logStartMap(const LevelParams& level) {
    std::string codes;
    for (const Slot slot : ALL_SLOTS)
        codes += concat(codes.empty() ? "" : ",", level.fruitsAndCells(slot));
    Log::add("[FruitGame]::startLevel - fruitsAndCells:", "[" + codes + "]");
}

/// The boss that ends a location, met for the first time.
bool opensLocation(const LevelParams& level) {
    const LevelPlayer& player = *levelHost().player;
    return level.isBossLevel() && !level.isMineLevel() &&
           level.shownNumber() % LocationList::LEVELS_PER_LOCATION == 0 && level.id() >= player.mirelLevel() &&
           player.winCount(level.id()) == 0;
}

} // namespace

FruitGame::FruitGame(LevelScreen& screen) : PlayedLevel(screen), _boosters(make<BoosterChoice>(*this)) {}

void FruitGame::made() {
    PlayedLevel::made();
    RunningLevel::install(this);
}

FruitGame* FruitGame::instance() {
    return static_cast<FruitGame*>(PlayedLevel::instance());
}

void FruitGame::startLevel(Ref<LevelParams> params, Sprite* container, bool isRestart) {
    if (!params)
        throw Error("Wrong levelParams of startLevel in FruitGame");
    Randomizer::init();
    _params = std::move(params);
    _isBossGame = _params->isBossLevel();
    Log::i(LOG_CH, concat("START LEVEL ", levelNumber()));

    buildBoard(container);
    _loseCondition = makeLimit(*_params);
    _loseCondition->setHeld(!_clockHolds.empty());
    if (!isRestart) {
        _firstGame = opensLocation(*_params);
        _hasTutorial = levelHost().tutorial->hasTutorIn(*_params);
        levelHost().stats->levelStart(report());
    }
    createGoals();
    if (FillSuggest fill(*_field); fill.needPreFall())
        TaskFall::setPathCash(fill.calcPreFall());
    _taskManager = make<TaskManager>();
    _lateTasks = make<LateTasks>();
    queueTurnCycle(*this);

    if (_screen->isCreated()) {
        onGuiCreate();
    } else {
        Log::w(LOG_CH, "screengame not constructed yet");
        _screen->view().on(GameScreenEvent::CONSTRUCT_COMPLETE, levelOwner(), [this] { onGuiCreate(); });
    }
    addEventPanel();
    levelHost().shell->removeSpinner();
}

void FruitGame::buildBoard(Sprite* container) {
    _field = make<FruitField>(_params);
    _field->init();
    _field->rebaseWhiteCells();
    if (container) {
        container->add(_field);
        _screen->updateFieldPos();
    } else {
        Log::w("[FruitGame]::startLevel - fieldContainer is null. Field not added to screen");
    }
    _field->dispatcher()->on(GameScreenEvent::BOOSTER_USED, _boosters, &BoosterChoice::onBoosterUsed);
    _field->dispatcher()->on(GameScreenEvent::DO_MOVE, levelOwner(), [] { DimensionManager::enableRotation(); });
    logStartMap(*_params);
    BoardBuilder::populate(*_field);
    prepareStartBoard(*_field);
}

void FruitGame::createGoals() {
    _victoryCondition = make<VictoryCondition>();
    if (!_params->victory.empty())
        Log::add(LOG_CH, "fill victory params");
    for (const VictoryParam& goal : _params->victory)
        _victoryCondition->add(makeGoal(goal));
}

void FruitGame::onGuiCreate() {
    Log::i(LOG_CH, "FruitGame -> onGuiCreate");
    _screen->reset();
    _loseCondition->draw();
    _victoryCondition->draw();
    resume();
    playMusic();
}

void FruitGame::restartLevel() {
    Log::w(LOG_CH, "RESTART LEVEL");
    const int number = levelNumber();
    levelHost().stats->incReplay(number);
    levelHost().stats->levelRestart(report());
    Sprite* container = _field && _field->parent() ? _field->parent() : &_screen->view();

    clean();
    hasTutorLaunchedIfNeed = true;
    _bonusSuperScore = 0;
    startLevel(LevelParams::getLevelById(number), container, true);

    if (levelHost().tutorial->onScreen()) {
        levelHost().tutorial->destroyHelper();
        checkHelper();
    }
    if (_restartCallback)
        _restartCallback();
    nextBossLevel = 1;
}

void FruitGame::destroy() {
    if (!_screen)
        return;
    keepForTurn();
    _restartCallback = nullptr;
    clean();
    _screen->boosters().unlockBoosters();
    _screen->unlockBtnExit();
    _screen->cursor().removeCursor();
    _screen = nullptr;
    if (instance() == this)
        RunningLevel::install(nullptr);
    resign();
}

void FruitGame::clean() {
    removeEventPanel();
    DimensionManager::enableRotation();
    destroyPart(_taskManager);
    destroyPart(_loseCondition);
    destroyPart(_victoryCondition);
    destroyPart(_lateTasks);
    if (_field)
        _field->removeFromParent(true);
    endLevelState();
    _field = nullptr;
    _params = nullptr;

    videoShown = isAskedFriend = hasTutorLaunchedIfNeed = hasFirstMove = wasSwap = false;
    _isGameLose = _isGameWin = _isWinnerBonus = _isOver = false;
    _clockHolds.erase(ClockHold::Win);
    levelHost().shell->enableSleep(WINNER_BONUS_LOCK);
}

void FruitGame::stop() {
    if (_taskManager)
        _taskManager->stop();
    else
        Log::e(LOG_CH, "Error No Task Manager");
}

void FruitGame::resume(bool resetEnd) {
    Log::add(LOG_CH, "resume");
    if (resetEnd && std::exchange(_isGameLose, false))
        checkVictory();
    if (_taskManager)
        _taskManager->play();
}

void FruitGame::skipStep() {
    if (_taskManager)
        _taskManager->skip();
}

void FruitGame::holdClock(ClockHold reason, bool hold) {
    if (hold)
        _clockHolds.insert(reason);
    else
        _clockHolds.erase(reason);
    if (_loseCondition)
        _loseCondition->setHeld(!_clockHolds.empty());
}

void FruitGame::pause() {
    Log::i(LOG_CH, "Game want paused");
}

void FruitGame::playMusic() {
    SoundManager::musicPlay(_isBossGame ? MSound::MUSIC_BOSS : MSound::MUSIC_GAMEPLAY);
}

void FruitGame::scaleCells(double scale) {
    if (_field)
        _field->setScaleCells(scale);
}

int FruitGame::levelNumber() const {
    return _params ? _params->levelNumber : -1;
}

std::string FruitGame::type() const {
    return _params ? _params->gameType : "";
}

int FruitGame::skin() const {
    return _params ? _params->skin : SKIN_FRUIT;
}

Ref<Fruit> FruitGame::randomFruit(bool noAmulets) const {
    return FruitFactory::randomFruit(*_field, noAmulets);
}

Ref<Fruit> FruitGame::randomStampFruit(bool noAmulets) const {
    return FruitFactory::randomStampFruit(*_field, noAmulets);
}

const ElementEntry* FruitGame::getElementConfigAt(Slot slot) const {
    return _params->getElementDataAt(slot);
}

const DoorEntry* FruitGame::getDoorConfigAt(Slot slot) const {
    return _params->getDoorDataAt(slot);
}

const IceEntry* FruitGame::getIceConfigAt(Slot slot) const {
    return _params->getIceDataAt(slot);
}

void FruitGame::cancelBooster(int boosterId) {
    if (_taskManager)
        _boosters->cancel(boosterId);
}

void FruitGame::addEventPanel() {
    _screen->view().on(GameScreenEvent::USE_BOOSTER, _boosters, &BoosterChoice::onUseBooster);
    _screen->view().on(GameScreenEvent::NOT_APPLY_BOOSTER, _boosters, &BoosterChoice::onNotApplyBooster);
}

void FruitGame::removeEventPanel() {
    _screen->view().off(GameScreenEvent::USE_BOOSTER, _boosters, &BoosterChoice::onUseBooster);
    _screen->view().off(GameScreenEvent::NOT_APPLY_BOOSTER, _boosters, &BoosterChoice::onNotApplyBooster);
}

int FruitGame::countPercent() const {
    if (!_victoryCondition)
        return 0;
    const double have = (isDominoLevel() ? _screen->score() : _victoryCondition->count()) + _bonusSuperScore;
    const int need = isDominoLevel() ? _params->victoryScore : _victoryCondition->need();
    if (need == 0)
        return 0;
    if (!_isBossGame)
        return toInt32(100 * have / need);
    const int percent = toInt32(roundHalfUp(100 * have / need));
    return _isWinnerBonus ? percent : std::min(percent, 100);
}

int FruitGame::calcScores() const {
    if (!_victoryCondition)
        Log::w(LOG_CH, "[calcScores] victoryCondition is null");
    return countPercent();
}

int FruitGame::levelScore() const {
    return isDominoLevel() ? _screen->score() + _bonusSuperScore : calcScores();
}

void FruitGame::setBonusSuperScore(int score) {
    if (std::exchange(_bonusSuperScore, score) != score)
        updateScores();
}

void FruitGame::updateScores() {
    if (!_screen || !_params) {
        Log::e(LOG_CH, "Error on update scores");
    } else {
        const double share = countPercent() / 100.0;
        _screen->setProgress(_isBossGame && !_isWinnerBonus ? 1 - share : share); // a boss shows its health
    }
}

} // namespace game
