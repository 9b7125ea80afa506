/*
 * Assembles the level's visible screen on the boxes and layers of StandInScreen and connects it
 * with the running game. made() adds the boss, the strip, the tray and the menu button and
 * installs the dialogs. After that a listener on each frame passes the current snapshot to these
 * parts whenever _stale is set. Buttons and keys share the same handlers, and mayLeave() guards
 * the menu, the restart and the skipping of levels.
 */
#include "level/PlayScreen.h"

#include "core/text/LangManager.h"
#include "engine/display/Stage.h"
#include "engine/input/KeyEvent.h"
#include "level/BoosterTray.h"
#include "level/BossFigure.h"
#include "level/Card.h"
#include "level/LevelStrip.h"
#include "level/PlayDialogs.h"
#include "level/Widgets.h"
#include "match3/animations/garden/SpiritSplashAnimation.h"
#include "match3/host/LevelHost.h"
#include "match3/turn/FruitGame.h"
#include "match3/turn/TaskManager.h"
#include "match3/turn/limits/LoseCondition.h"
#include "rules/LevelParams.h"

namespace game {

namespace {

constexpr int LEVELS_PER_PLACE = 15;

} // namespace

PlayScreen::PlayScreen(Ref<LevelParams> level, std::function<void(int)> skip)
    : _level(std::move(level)), _skip(std::move(skip)) {}

std::vector<std::string> PlayScreen::packs() {
    return {"ScreenGameScreenMap", "PopupElements", "PopupLevelStartLevelWinLevelLossBeatRecord"};
}

std::string PlayScreen::background(const LevelParams& level) {
    constexpr const char* PLACES[] = {"Kitchen", "Forest", "Garden", "Garden"};
    // Level 16 gives 15 / 15 = 1, the Forest, and so does 1016. Level 61 gives 4, which wraps
    // round to the Kitchen. For 2000 the remainder less one is -1, which is raised to 0.
    const int place = std::max(0, level.levelNumber % 1000 - 1) / LEVELS_PER_PLACE;
    return std::string("LevelBackground") + (level.isBossLevel() ? "Tower" : PLACES[place % std::size(PLACES)]);
}

void PlayScreen::made() {
    // Comes first, since the boxes and layers used below are the base's.
    StandInScreen::made();
    setName("PlayScreen");
    if (_level->isBossLevel())
        _boxes.boss->add(_boss = make<BossFigure>());
    const auto scenery = make<Sprite>();
    Widgets::picture(*scenery, background(*_level), {});
    // Gives up the level for good, so all other uses of it stand above. The object lives until the
    // end of this statement, by which time the strip has copied what it needs.
    scenery->add(_strip = make<LevelStrip>(_boxes, *std::exchange(_level, nullptr)));
    scenery->add(_tray = make<BoosterTray>(*this, _boxes));
    _menuButton = Widgets::button(*scenery, "BtnSettings", {980, 1810}, [this] { openMenu(); });
    // At index 0 the scenery lies behind everything else in that layer.
    _backLayer->addAt(scenery, 0);

    levelHost().dialogs = make<PlayDialogs>(*_frontLayer);
    on(FRAME, this, &PlayScreen::refresh);
    stage().on(KeyEvent::KEY_DOWN, this, &PlayScreen::onKey);
}

void PlayScreen::reset() {
    StandInScreen::reset();
    if (_boss)
        _boss->reset(100);
}

void PlayScreen::bossDamage() {
    if (_boss)
        _boss->flinch();
}

void PlayScreen::playBossAttack(std::function<void()> onDone) {
    // Needs a boss level, as _boss is set only there.
    _boss->attack(std::move(onDone));
}

void PlayScreen::playSpiritSplash() {
    const int slot = getContainerIndex(SPIRIT, 0);
    if (slot < 0 || fruitTypeList()[slot] != SPIRIT) // without a goal, spirits land on the slot of any obstacle
        return;
    // Combinations take the first boxes, so with 2 of them slot 1 is box 3.
    Sprite* box = goalBox(shown().slots.combinationCount() + slot);
    // The splash is made once and played again later; without a box to put it in, nothing is
    // shown.
    if (_spiritSplash) {
        _spiritSplash->play();
    } else if (box) {
        box->add(_spiritSplash = make<SpiritSplashAnimation>());
        _spiritSplash->setName("SpiritSplash");
        _spiritSplash->setPosition(box->at(0)->bounds().center());
    }
}

TextField* PlayScreen::timeFirstRow() {
    return _strip->limitNumber();
}

TextField* PlayScreen::timeSecondRow() {
    return _strip->limitWord();
}

/// Once a frame, however many counters a cascade has touched.
void PlayScreen::refresh() {
    // The flag is cleared before the redraw, so a change that comes up during it is drawn in the
    // next frame.
    if (!std::exchange(_stale, false))
        return;
    _strip->show(shown(), starsShown());
    _tray->show(shown());
    if (_boss)
        _boss->setHealth(100 - fruitGame()->countPercent());
    _menuButton->setVisible(showsMenuButton());
}

bool PlayScreen::showsMenuButton() const {
    return !shown().exitLocked && !shown().panelVisible;
}

/// Not in the moments between a dialog's answer and the loss or the restart that follows it.
bool PlayScreen::mayLeave() const {
    return showsMenuButton() && !fruitGame()->isGameLose() && fruitGame()->taskManager()->currentTask();
}

void PlayScreen::onKey(KeyEvent& event) {
    event.prevent();
    // The keys 1 to 4 become the indices 0 to 3; other keys fall outside the range and go on to
    // the checks below.
    const int digit = static_cast<int>(event.code) - '1';
    if (event.repeat)
        return;
    if (digit >= 0 && digit < std::ssize(BOOSTERS))
        pressBooster(BOOSTERS[digit]);
    else if (event.code == Key::Enter)
        pressApply();
    else if (event.code == Key::Back)
        shown().panelVisible ? pressCancel() : openMenu();
    else if (event.code == Key('r') && mayLeave())
        fruitGame()->restartLevel();
    else if (isOneOf(event.code, Key('n'), Key('p')) && mayLeave())
        _skip(event.code == Key('n') ? 1 : -1);
}

void PlayScreen::openMenu() {
    if (!mayLeave())
        return;
    FruitGame& game = *fruitGame();
    // Both the game and its timer stand still while the menu is open. Only the cross, or the Back
    // key, starts them again through goOn; the other two answers leave or restart the level.
    game.stop();
    stopTimer();
    const auto goOn = [&game] {
        game.loseCondition()->startTime(true);
        game.resume();
    };
    _frontLayer->add(make<Card>(Card::Content{.title = LangManager::get("level_text", game.levelNumber()),
                                              .text = LangManager::get("exit_text"),
                                              .left = {"BtnExitPopup_normal", [&game] { game.exitGame(); }},
                                              .right = {"BtnReplay_normal", [&game] { game.restartLevel(); }},
                                              .close = goOn}));
}

} // namespace game
