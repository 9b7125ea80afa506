#include "robot/monkey/Mischief.h"

#include "engine/display/Stage.h"
#include "engine/time/App.h"
#include "match3/board/FruitField.h"
#include "match3/play/OnItsWay.h"
#include "match3/play/TaskManager.h"
#include "match3/screen/LevelScreen.h"
#include "match3/search/Suggest.h"
#include "match3/turn/FruitGame.h"
#include "player/User.h"
#include "robot/journey/Sight.h"
#include "robot/monkey/Unused.h"
#include "shell/Display.h"
#include "shell/MobileNetworkingManager.h"
#include "state/CurrentNetwork.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/root/BackLoading.h"
#include "widgets/panels/MapLock.h"

#include <numeric>
#include <sstream>

namespace game {
namespace {

constexpr double MINUTE_MS = 60'000;
constexpr double HOUR_MS = 60 * MINUTE_MS;
constexpr double TURN_MS = 3000;
constexpr double START_MS = 15'000;

// How often the world strikes: more where the game is between two things.
constexpr double STRIKE_SHARE = 0.03;
constexpr double STRIKE_SHARE_IN_PASSING = 0.1;

constexpr std::pair<kit::Service, const char*> SERVICES[] = {
    {kit::Service::Configuration, "the configuration"},
    {kit::Service::VersionList, "the version list"},
    {kit::Service::Ping, "the ping"},
    {kit::Service::SaveBackend, "the save backend"},
    {kit::Service::GameServer, "the game server"},
    {kit::Service::GameServer, "the game server"},
    {kit::Service::Purchases, "the verification"},
    {kit::Service::Offers, "the offers"},
    {kit::Service::Logs, "the upload of logs"},
};

/// A screen or a dialog comes or goes, or something is awaited.
bool isInPassing() {
    const TesselBaseDialog* dialog = DialogManager::currentDialog();
    const FruitGame* game = FruitGame::instance();
    return (dialog && !dialog->dialogActive) || BackLoading::checkBackLoading() || screenState().changingScreen ||
           screenState().isNoScreen() || screenState().turnWheel || (game && game->isOver() && game->isGameWin());
}

bool isOnIdleMap() {
    return screenState().isMap() && Display::isMapReady() && !isInPassing() && !DialogManager::isDialogs() &&
           !MapLock::byTutorial() && !MobileNetworkingManager::isSwitching();
}

bool isBoardBusy() {
    const FruitGame* game = FruitGame::instance();
    return game && game->field() && !DialogManager::isDialogs() && !game->isOver() && !tutorialState().onScreen &&
           !game->panel()->isActive() && !game->panel()->checkUseSpecialItem();
}

/// For a move.
bool isBoardWaiting() {
    const FruitGame* game = FruitGame::instance();
    return game && game->field() && game->panel()->isActive() && game->taskManager()->isPlay() &&
           !DialogManager::isDialogs() && !tutorialState().onScreen && !screenState().changingScreen;
}

} // namespace

void Mischief::step() {
    // A level is mostly played to its end.
    if (--_moodSteps < 0 && (!screenState().isGame() || _dice.chance(0.02))) {
        constexpr Mood MOODS[] = {Mood::Winning,  Mood::Winning, Mood::Losing, Mood::Browsing,
                                  Mood::Browsing, Mood::Clumsy,  Mood::Clumsy, Mood::Wild};
        _mood = _dice.oneOf(MOODS);
        _moodSteps = 20 + _dice.below(_mood == Mood::Wild ? 60 : 160);
    }
    if (_dice.chance(0.3)) {
        _paws.lift();
        _cage.pass(1); // before a key, or nobody could tell which of the two has done something
    }

    if (_dice.chance(isInPassing() ? STRIKE_SHARE_IN_PASSING : STRIKE_SHARE))
        strike();
    else if (_cage.hasFirstWorld && isOnIdleMap() && _dice.chance(Display::mainMap() ? 0.05 : 0.2))
        goToFirstWorld();
    else if (isOnIdleMap() && _dice.chance(0.02))
        Unused::openDialog(_cage);
    else if (!_dice.chance(0.8) || !_paws.tapThroughHud())
        followMood();

    const double longestMs = _dice.chance(_mood == Mood::Wild ? 0.6 : 0.2) ? 60 : 700;
    _cage.pass(_dice.between(1, longestMs));
}

void Mischief::followMood() {
    if (_mood == Mood::Wild || _dice.chance(0.12))
        fumble();
    else if (_mood == Mood::Clumsy && _dice.chance(0.8))
        fidget();
    else
        pursue();
}

void Mischief::doOneOf(std::span<const Deed> deeds) {
    const auto addWeight = [](double sum, const Deed& deed) { return sum + deed.weight; };
    double draw = _dice.between(0, std::accumulate(deeds.begin(), deeds.end(), 0.0, addWeight));
    for (const Deed& deed : deeds)
        if ((draw -= deed.weight) < 0)
            return deed.act(*this);
}

void Mischief::fumble() {
    static constexpr Deed DEEDS[] = {
        {6, [](Mischief& self) { self._paws.tapButton(); }},
        {3, [](Mischief& self) { self._paws.doubleTap(); }},
        {2, [](Mischief& self) { self._paws.tapWithTwoFingers(); }},
        {2, [](Mischief& self) { self._paws.tapAnywhere(); }},
        {2, [](Mischief& self) { self._paws.drag(); }},
        {1, [](Mischief& self) { self._paws.hold(); }},
        {2, [](Mischief& self) { self._paws.pressBack(); }},
    };
    doOneOf(DEEDS);
}

/// Hands that are too quick, too slow or too many for what they want.
void Mischief::fidget() {
    static constexpr Deed DEEDS[] = {
        {5, [](Mischief& self) { self._paws.tapButton(); }},
        {2, [](Mischief& self) { self._paws.drag(); }},
        {2, [](Mischief& self) { self._paws.rub(); }},
        {4, [](Mischief& self) { self._paws.doubleTap(); }},
        {1, [](Mischief& self) { self._paws.tapWithTwoFingers(); }},
        {3, [](Mischief& self) { self.flickPiece(); }},
    };
    _cage.stutter(_dice.chance(0.2));
    doOneOf(DEEDS);
    _cage.stutter(false);
}

/// However far it goes, the board must take it.
void Mischief::flickPiece() {
    if (!isBoardWaiting())
        return;
    const FruitField& field = *FruitGame::instance()->field();
    std::vector<Suggest::Move> moves = Suggest::allMoves(field);
    std::erase_if(moves, [&](const Suggest::Move& move) {
        return field.getFruitAt(move.second)->isStatic() || !field.canSwapThroughDoor(move.first, move.second) ||
               !Sight::reaches(field.toGlobal(move.first.center()), field);
    });
    if (moves.empty())
        return;
    const Suggest::Move move = _dice.oneOf(moves);
    _paws.flick(move.first, move.second);
    if (isBoardWaiting() && &field == FruitGame::instance()->field())
        _cage.diary.find(Diary::Kind::Stuck, "a flick moves no piece");
}

void Mischief::strike() {
    static constexpr Deed DEEDS[] = {
        {5, [](Mischief& self) { self.goToBackground(); }},
        {2, [](Mischief& self) { self.letHoursPass(); }},
        {1, [](Mischief& self) { self.turnClock(); }},
        {2, [](Mischief& self) { self.cutNetwork(); }},
        {4, [](Mischief& self) { self.breakServer(); }},
        {1, [](Mischief& self) { self.slowDown(); }},
        {5, [](Mischief& self) { self.mend(); }},
        {2, [](Mischief& self) { self.switchNetwork(); }},
        {2, [](Mischief& self) { self.kill(); }},
        {0.7, [](Mischief& self) { self.killAtWrite(); }},
        {0.4, [](Mischief& self) { self._cage.spoilFile(); }},
        {0.5, [](Mischief& self) { self.closeForHours(); }},
        {1.2, [](Mischief& self) { self.changeMachine(); }},
        {1.5, [](Mischief& self) { self._cage.household.changePerson(self._dice); }},
        {0.7, [](Mischief& self) { self.fillDisk(); }},
        {0.1, [](Mischief& self) { self.demandUpdate(); }},
        {0.3, [](Mischief& self) { self._cage.giveCoins(); }},
    };
    doOneOf(DEEDS);
}

void Mischief::pursue() {
    if (_dice.chance(0.7))
        _cage.passUntil([] { return !isInPassing(); }, TURN_MS);
    if (_mood != Mood::Browsing) {
        _cage.passUntil([] { return !isBoardBusy(); }, TURN_MS);
        FruitGame::instance() && OnItsWay::any() && _dice.chance(0.3) ? leaveTooEarly()
                                                                      : _paws.getOn(_mood == Mood::Winning);
    } else if (screenState().isGame() && _dice.chance(0.3)) {
        _paws.goToMap();
    } else {
        _paws.tapButton();
    }
}

/// Something still counts for a goal while the player may already move, and arrives behind the question.
void Mischief::leaveTooEarly() {
    _cage.diary.note("leaves too early");
    _paws.pressBack();
    _cage.pass(_dice.between(300, 3000));
    if (_dice.chance(0.8))
        _paws.tap(Sight::named(stage(), "BtnExitPopup"));
}

/// Nothing on Mirel's map leads there. The mine and the home lie at the beginning of its road.
void Mischief::goToFirstWorld() {
    _cage.diary.note("to the first world");
    if (!Display::mainMap())
        Display::switchScreen(MAIN_SCREEN);
    else if (_dice.chance(0.5))
        Display::mainMap()->goToHome();
    else
        Display::mainMap()->showLevel(std::min(player().level(), TutorialState::LEVEL_MAP_TUTOR));
}

// The world

void Mischief::goToBackground() {
    const double ms = _dice.between(0, _dice.chance(0.8) ? 3000 : MINUTE_MS);
    _cage.diary.note("background for ", ms, " ms");
    app().setBackground(true);
    _cage.pass(ms);
    if (_dice.chance(0.05))
        kill();
    app().setBackground(false);
}

void Mischief::letHoursPass() {
    const bool isAwake = _dice.chance(0.15);
    const double ms = _dice.between(0, isAwake ? HOUR_MS : _dice.chance(0.7) ? 3 * HOUR_MS : 50 * HOUR_MS);
    const bool isInView = !isAwake && _dice.chance(0.5);
    _cage.diary.note(isInView ? "in view, " : "in the background, ", isAwake ? "awake for " : "asleep for ",
                     ms / HOUR_MS, " h");
    app().setBackground(!isInView);
    isAwake ? _cage.pass(ms) : _cage.sleep(ms);
    app().setBackground(false);
}

/// Behind or ahead, and right again in the end.
void Mischief::turnClock() {
    const double errorMs = _cage.household.machine().clockErrorMs;
    const double ms = errorMs != 0 && _dice.chance(0.6)
                          ? -errorMs
                          : _dice.between(-1, 0.7) * (_dice.chance(0.5) ? 10 * MINUTE_MS : 48 * HOUR_MS);
    _cage.diary.note("the clock is turned by ", ms / HOUR_MS, " h");
    _cage.turnClock(ms);
}

void Mischief::cutNetwork() {
    _cage.diary.note("the network goes");
    if (_dice.chance(0.5))
        _cage.setReachable(false);
    else
        _cage.servers().failAll(_dice.oneOf(kit::ALL_FAULTS));
}

void Mischief::breakServer() {
    const auto& [service, name] = _dice.oneOf(SERVICES);
    const kit::Fault fault = _dice.oneOf(kit::ALL_FAULTS);
    const int times = 1 + _dice.below(_dice.chance(0.7) ? 2 : 20);
    std::ostringstream faultName;
    kit::PrintTo(fault, &faultName);
    _cage.diary.note(name, " fails ", times, " times: ", faultName.str());
    _cage.servers().fail(service, fault, {.times = times});
}

void Mischief::slowDown() {
    const double ms = _dice.between(0, _dice.chance(0.7) ? 1000 : 6000);
    _cage.diary.note("answers take ", ms, " ms");
    _cage.servers().setLatency(ms);
}

void Mischief::mend() {
    _cage.diary.note("the network is back");
    _cage.setReachable(true);
    _cage.servers().setLatency(_dice.between(0, 200));
}

/// By the button of the map, which a tap at random finds too seldom.
void Mischief::switchNetwork() {
    if (auto* hud = dynamic_cast<DisplayObject*>(Display::screenMap()))
        _paws.tap(Sight::named(*hud, "BtnSocial"));
}

/// Nothing leads out of that dialog, so the player comes back with a new version.
void Mischief::demandUpdate() {
    _cage.diary.note("the servers demand an update");
    _cage.servers().settings().demandsUpdate = true;
    goToBackground();
    _cage.pass(TURN_MS);
    _cage.servers().settings().demandsUpdate = false;
    _cage.killAndLaunch(MINUTE_MS);
}

/// The step before it has the game write something.
void Mischief::killAtWrite() {
    pursue();
    const int writes = _dice.below(6);
    _cage.diary.note("killed at write ", writes);
    _cage.killAtWriteAndLaunch(writes, _dice.between(500, 10'000));
}

void Mischief::closeForHours() {
    const double hours = _dice.between(1, 8);
    const bool isOnlyVerification = _dice.chance(0.5);
    _cage.diary.note(isOnlyVerification ? "the verification is" : "the servers are", " away for ", hours, " h");
    _cage.close(isOnlyVerification ? std::optional(kit::Service::Purchases) : std::nullopt, hours * HOUR_MS);
}

/// Mostly to go on there with one's own game.
void Mischief::changeMachine() {
    _cage.changeMachine(_dice.between(MINUTE_MS, 10 * HOUR_MS));
    if (_dice.chance(0.6) && _cage.passUntil(isOnIdleMap, START_MS) && CurrentNetwork::isNO())
        switchNetwork();
}

void Mischief::fillDisk() {
    constexpr double SAVE_BYTES = 60'000; ///< of a large one
    _cage.fillDisk(_dice.chance(0.6) ? 0 : _dice.between(0, SAVE_BYTES));
    for (int steps = _dice.below(40); steps > 0; --steps) {
        _dice.chance(0.2) ? fumble() : pursue();
        _cage.pass(_dice.between(1, 700));
    }
    _cage.makeRoom();
}

/// Often within the few turns that a tap or an answer sets off.
void Mischief::kill() {
    if (!app().inBackground() && _dice.chance(0.6))
        pursue();
    stepUntil([turns = _dice.below(8)]() mutable { return turns-- == 0; }, MINUTE_MS);
    if (app().exiting())
        return;
    _cage.diary.note("killed");
    _cage.killAndLaunch(_dice.between(500, _dice.chance(0.7) ? 10'000 : 30 * HOUR_MS));
}

} // namespace game
