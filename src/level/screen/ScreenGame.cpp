#include "level/screen/ScreenGame.h"

#include "analytics/Stat.h"
#include "assets/TesselAssets.h"
#include "core/events/ApplicationEvents.h"
#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/text/LangEvent.h"
#include "engine/base/Random.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "level/host/GameHost.h"
#include "level/screen/BoosterPanel.h"
#include "level/screen/BossContainer.h"
#include "level/screen/GoalsPanel.h"
#include "level/screen/LevelAvatarBar.h"
#include "level/screen/LevelPacks.h"
#include "level/screen/LevelPauses.h"
#include "level/screen/LevelProgressBar.h"
#include "match3/animations/Flourish.h"
#include "match3/board/fruit/Fruit.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelTutorial.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/play/LoseCondition.h"
#include "rules/LevelParams.h"
#include "ui/controls/Button.h"
#include "ui/controls/UIControlsFactory.h"
#include "widgets/panels/CoinsPanel.h"
#include "widgets/panels/SettingsPanel.h"

namespace game {

namespace {

constexpr const char* PACK = "ScreenGameScreenMap";
constexpr double HOVER_SECONDS = 1.7, HOVER_HEIGHT = 14;
constexpr const char* BOSS_VOICES[] = {MSound::ENEMY_VOISE_1, MSound::ENEMY_VOISE_2, MSound::ENEMY_VOISE_3};

} // namespace

// Its life

ScreenGame::ScreenGame(Ref<LevelParams> level, ScreenTable::Ready onReady, ScreenTable::Ready onFailed)
    : TesselBaseDialog({.pack = PACK, .node = oriented("ScreenGame"), .modal = false}), _level(std::move(level)),
      _onReady(std::move(onReady)), _onFailed(std::move(onFailed)), _packs(make<LevelPacks>()) {}

ScreenGame::~ScreenGame() = default;

void ScreenGame::made() {
    TesselBaseDialog::made();
    on(ApplicationEvents::DIALOG_CONSTRUCT_ERROR, this, [this] { _onFailed(); });
    installGameHost();
    _game = make<FruitGame>(*this);
    _game->setRestartCallback([this] { reset(); });
    Stat::ingameLoadStarted("LEVEL");
    _packs->load(*_level, [this] {
        after(
            1, [this] { load(); }, this);
    });
}

/// Without the spinner and the shared pack of the dialogs.
void ScreenGame::load() {
    if (TesselAssets& registry = TesselAssets::instance(); registry.getAtlas(PACK)) {
        _assetManager = &registry.getAssets();
        return onLoadComplete();
    }
    _assetManager = TesselAssets::loadNewAssets(
        {PACK}, [this] { onLoadComplete(); }, this);
}

void ScreenGame::onConstructComplete() {
    arrangeLayout();
    createPanels();
    _isCreated = true;
    GameScreenEvent::send(*this, GameScreenEvent::CONSTRUCT_COMPLETE);
    startLevel();
    createSettings();
    showTexts();
    LangManager::eventDispatcher().on(LangEvent::CHANGE_LANG, this, &ScreenGame::showTexts);
    TesselBaseDialog::onConstructComplete();

    _onReady();
    if (!released())
        _game->checkHelper();
}

void ScreenGame::arrangeLayout() {
    ScreenFit::showBackground(*this, ScreenFit::backgroundOf(*_level));
    if (DisplayObject* placeholder = findNode("ElementsGame.ContainerField"))
        placeholder->dispose();
    Sprite& hud = sprite("ElementsGame");
    hud.add(&node(Hud::TRAY));
    hud.addAt(&node(Hud::TOP), 0);
    hideNodes({Hud::DOMINO, Hud::TOP + ".PanelSprint", Hud::TOP + ".PanelSprint2", Hud::BOSS});
    node(Hud::BOSS).setTouchable(false);
    add(_boardLayer);
}

void ScreenGame::createPanels() {
    _avatarBar = make<LevelAvatarBar>(*this);
    _progressBar = make<LevelProgressBar>(*this, *_avatarBar);
    _goals = make<GoalsPanel>(*this, *_game, _level->isDominoLevel());
    _boosterPanel = make<BoosterPanel>(*this, boosters());
    boosters().onChanged = [this] {
        _boosterPanel->update();
        _avatarBar->updateVipSticker();
    };
    make<CoinsPanel>(&node(Hud::TOP + ".PanelCoins"));
}

void ScreenGame::startLevel() {
    Log::add("[ScreenGame]::startLevel", _level->id());
    _game->startLevel(_level, _boardLayer);
    if (_level->isBossLevel())
        setMode(MODE_BOSS);
    else if (_level->isDominoLevel())
        setMode(MODE_DOMINO);
    _pauses = make<LevelPauses>(*this, *_game);
}

void ScreenGame::createSettings() {
    Sprite& settings = sprite(Hud::SETTINGS);
    add(&settings);
    settings.setPosition(0, 0);
    if (DisplayObject* mineExit = settings.find("btnExitMine"))
        mineExit->setVisible(false);

    const auto panel = make<SettingsPanel>(settings.find("PanelSettings"));
    panel->button = settings.find("BtnSettings");
    panel->hide();
    UIControlsFactory::createLabelStatesButton(panel->button, [this, panel] {
        if (!isActive())
            return;
        SoundManager::playSound(MSound::CLICK);
        panel->isShowing() ? panel->hide() : panel->show();
    });
}

void ScreenGame::showTexts() {
    if (findNode("tfLevel"))
        setToken("tfLevel", "level_text", _level->shownNumber());
    if (DisplayObject* mineName = findNode("tfLevel2")) {
        mineName->setVisible(_level->isMineLevel());
        if (_level->isMineLevel())
            setToken("tfLevel2", concat("build", _level->mineId(), "_text"));
    }
    setToken(Hud::DOMINO + ".DominoPoints.tfPointsTitle", "score_win_lvl_text");
    _game->loseCondition()->draw();
    _boosterPanel->updateHints();
}

void ScreenGame::onResized() {
    _boardArea = ScreenFit::fitPanels(*this, _level->isBossLevel());
    updateFieldPos();
    levelHost().tutorial->onResize();
}

void ScreenGame::updateFieldPos() {
    if (_boardArea.scale > 0)
        _boardArea.place(*_game->field());
}

void ScreenGame::reset() {
    try {
        LevelScreen::reset();
        if (_mode == MODE_WINNER_BONUS)
            _mode = _boss ? MODE_BOSS : MODE_DOMINO;
        showScore();
        _goals->clearVictoryMarkers();
        _progressBar->reset();
        _avatarBar->reset();
        if (_boss)
            _boss->reset();
    } catch (const std::exception& error) {
        Autolog::sendLogToServer("ScreenGame_reset", error);
    }
}

/// No queued dialog opens because a screen has gone.
void ScreenGame::dispose() {
    setSendDispatch(false);
    TesselBaseDialog::dispose();
    _packs->dispose();
}

void ScreenGame::onDispose() {
    if (LevelTutorial& tutorial = *levelHost().tutorial; _isCreated && tutorial.hasInstance())
        tutorial.destroyHelper(true);
    for (Object* part : std::initializer_list<Object*>{_pauses, _progressBar, _avatarBar, _boosterPanel})
        if (part)
            part->dispose();
    _game->destroy();
    boosters().onChanged = [] {};
}

// Leaving

bool ScreenGame::isLevelWon() const {
    return _game->isGameWin();
}

void ScreenGame::exitClickHandler() {
    if (ready())
        _pauses->onExitClickHandler();
}

void ScreenGame::onDeactivate() {
    if (ready())
        _pauses->onDeactivate();
}

// Modes

void ScreenGame::setMode(HudMode mode) {
    _mode = mode;
    if (mode == MODE_DOMINO) {
        hideNodes({Hud::GOALS, Hud::BOSS});
        showNode(Hud::DOMINO);
    } else if (mode == MODE_BOSS) {
        enterBossMode();
    } else if (mode == MODE_BOSS_BONUS) {
        _progressBar->setBossWinnerBonusMode();
        _avatarBar->setBossWinnerBonusMode();
    }
}

/// In portrait the figure plays unseen behind a still picture, and paces the strikes all the same.
void ScreenGame::enterBossMode() {
    hideNodes({Hud::LIMIT, Hud::GOALS, Hud::DOMINO});
    showNode(Hud::BOSS);
    _progressBar->setBossMode();
    _avatarBar->setBossMode();
    _boss = make<BossContainer>(&node(Hud::BOSS + ".ContainerBoss"), &node(Hud::BOSS + ".ImageBoss"));
    showNode(Hud::BOSS + (DimensionManager::isPortrait() ? ".ContainerBoss" : ".ImageBoss"), false);
    DisplayObject& witch = node(Hud::BOSS + ".ImageWitch"); // hovers on her broom
    tween(&witch, HOVER_SECONDS, "easeInOut")->to("y", witch.y() - HOVER_HEIGHT)->repeat(0)->reverse()->owner(this);
}

// Counters

TextField* ScreenGame::timeFirstRow() {
    return dynamic_cast<TextField*>(limitPanel()->asSprite()->find(_level->isBossLevel() ? "tfMovesBoss" : "tfCount"));
}

TextField* ScreenGame::timeSecondRow() {
    return dynamic_cast<TextField*>(limitPanel()->asSprite()->find("txt"));
}

void ScreenGame::setTimeProgress(int total, int left) {
    _progressBar->setTimeProgress(total - left, total);
}

void ScreenGame::setProgress(double value) {
    LevelScreen::setProgress(value);
    _progressBar->setProgress(value);
}

void ScreenGame::updateSprintScore() {
    showScore();
    LevelScreen::updateSprintScore();
}

void ScreenGame::showScore() {
    if (_level->isDominoLevel())
        setText(Hud::DOMINO + ".DominoPoints.PointsCollect.tfCount", std::to_string(score()));
}

void ScreenGame::showGoal(int n, const GoalSlots::Goal& goal, const GoalSlots::Goal* before) {
    _goals->showGoal(n, goal, before);
}

void ScreenGame::showGoalMet(int n) {
    _goals->showTick(n);
}

void ScreenGame::playSpiritSplash() {
    _goals->playSpiritSplash();
}

// The boss

void ScreenGame::bossDamage() {
    const auto onDone = [this] {
        _boss->setAnimation(BossContainer::TYPE_IDLE_BOSS);
        GameScreenEvent::send(*this, GameScreenEvent::BOSS_DAMAGE_COMPLETE);
    };
    if (!_boss || startPlayAttackBossAnimation || !_boss->setAnimation(BossContainer::TYPE_DAMAGE_BOSS, onDone))
        return;
    if (const DisplayObject* boss = bossFigure())
        Flourish::show("Hit", boss->boundsIn(Fruit::animationLayer()).center());
    SoundManager::playSound(MSound::VEG_HIT);
    SoundManager::playSound(BOSS_VOICES[toInt32(effectRandom() * std::size(BOSS_VOICES))]);
}

void ScreenGame::playBossAttack(std::function<void()> onDone) {
    const auto thenIdle = [this, onDone] {
        _boss->setAnimation(BossContainer::TYPE_IDLE_BOSS);
        onDone();
    };
    if (!_boss || !_boss->setAnimation(BossContainer::TYPE_ATTACK_BOSS, thenIdle))
        LevelScreen::playBossAttack(std::move(onDone));
}

// The tutorial's booster

void ScreenGame::setBoosterTutorial(int boosterId) {
    _boosterPanel->setBoosterTutorial(boosterId);
}

void ScreenGame::clearBoosterTutorial(int boosterId) {
    _boosterPanel->clearBoosterTutorial(boosterId);
}

void ScreenGame::destroyBoosterGlow() {
    _boosterPanel->destroyBoosterGlow();
}

// Places

DisplayObject* ScreenGame::getProgressStarActive(int n) {
    return &_progressBar->getProgressStarActive(n);
}

DisplayObject* ScreenGame::progressFill() {
    return &_progressBar->progressFill();
}

DisplayObject* ScreenGame::limitPanel() {
    return &sprite(_level->isBossLevel() ? Hud::BOSS + ".PanelMovesBoss" : Hud::LIMIT);
}

Sprite* ScreenGame::getIngridContainer(int n) {
    return _goals->getIngridContainer(n);
}

DisplayObject* ScreenGame::getIngridPanel(int n) {
    return _goals->getIngridPanel(n);
}

DisplayObject* ScreenGame::getIngridBg(int n) {
    return _goals->getIngridBg(n);
}

DisplayObject* ScreenGame::bossFigure() {
    return findNode(Hud::BOSS + (DimensionManager::isPortrait() ? ".ImageBoss" : ".ContainerBoss"));
}

Sprite* ScreenGame::getBossItemContainer(int n) {
    return _goals->getBossItemContainer(n);
}

Sprite* ScreenGame::getBoosterItem(int boosterId) {
    return _boosterPanel->getBoosterItem(boosterId);
}

DisplayObject* ScreenGame::getApplyButton() {
    return _boosterPanel->getApplyButton();
}

} // namespace game
