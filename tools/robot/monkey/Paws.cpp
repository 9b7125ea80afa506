#include "robot/monkey/Paws.h"

#include "engine/display/Stage.h"
#include "engine/formats/Numbers.h"
#include "engine/input/Input.h"
#include "engine/input/TouchEvent.h"
#include "engine/services/Alerts.h"
#include "match3/board/FruitField.h"
#include "match3/screen/LevelScreen.h"
#include "match3/turn/FruitGame.h"
#include "player/User.h"
#include "robot/journey/Sight.h"
#include "shell/Display.h"
#include "showroom/Inspection.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/MapDialogs.h"

#include <algorithm>

namespace game {
namespace {

constexpr int SECOND_FINGER = 2;
constexpr int RESTING_FINGER = 3;

FruitGame* runningGame() {
    FruitGame* game = FruitGame::instance();
    return game && game->field() ? game : nullptr;
}

/// Of either world. The map starts it again until it is won.
bool isInFirstLevel() {
    const int level = runningGame() ? runningGame()->levelNumber() : 0;
    return (level == 1001 && player().mirel_level() == level) || (level == 1 && player().level() == level);
}

bool isOnTour() {
    return tutorialState().isMapTutorial && !runningGame();
}

bool hasOverlayCard() {
    return Sight::named(*stage().overlay(), "MessageCard") || Sight::named(*stage().overlay(), "PracticeFilm");
}

} // namespace

// Finding buttons

DisplayObject* Paws::findButton(DisplayObject& root) {
    std::vector<DisplayObject*> listeners = Sight::all(root, [&root](DisplayObject& node) {
        return &node != &root && node.has(TouchEvent::TOUCH) && Sight::isTouchable(node);
    });
    while (!listeners.empty()) {
        std::swap(listeners[_cage.dice.below(listeners.size())], listeners.back());
        if (Inspection::touchPlace(*listeners.back()))
            return listeners.back();
        listeners.pop_back();
    }
    return nullptr;
}

DisplayObject* Paws::chooseButton() {
    DisplayObject* root = hasOverlayCard() ? stage().overlay() : DialogManager::currentDialog();
    DisplayObject* chosen = nullptr;
    int* fewest = nullptr;
    for (int tries = 0; tries < 2; ++tries) {
        DisplayObject* button = findButton(root ? *root : stage());
        if (!button)
            return nullptr;
        int& taps = _taps[_cage.watch().scene() + " " + Sight::nameOf(*button)];
        if (!fewest || taps < *fewest) {
            chosen = button;
            fewest = &taps;
        }
    }
    ++*fewest;
    return chosen;
}

bool Paws::hasButton() {
    return alerts().shown() || findButton(*stage().overlay()) || findButton(stage());
}

/// Mostly at a button.
Point Paws::aim() {
    if (DisplayObject* button = _cage.dice.chance(0.8) ? chooseButton() : nullptr) {
        _cage.diary.note("  at ", Sight::nameOf(*button));
        return *Inspection::touchPlace(*button);
    }
    return {_cage.dice.between(0, stage().width()), _cage.dice.between(0, stage().height())};
}

// Without a plan

bool Paws::tap(DisplayObject* node) {
    const bool isTapped = Sight::tap(node);
    if (isTapped)
        _cage.diary.note("tap ", Sight::nameOf(*node));
    return isTapped;
}

bool Paws::tapButton() {
    return tap(chooseButton());
}

/// Rather where a booster is given up, as the tray comes back under the finger.
void Paws::doubleTap() {
    _cage.diary.note("double tap");
    DisplayObject* cancel = _cage.dice.chance(0.7) ? Sight::named(stage(), "BtnNotUsedV") : nullptr;
    const Point place = cancel ? Sight::middleOf(*cancel) : aim();
    input().tap(place.x, place.y);
    _cage.pass(_cage.dice.between(-50, 350));
    input().tap(place.x, place.y);
}

void Paws::tapWithTwoFingers() {
    _cage.diary.note("two fingers");
    const Point first = aim(), second = aim();
    input().down(Input::MOUSE, first.x, first.y);
    input().down(SECOND_FINGER, second.x, second.y);
    _cage.pass(_cage.dice.between(1, 100));
    input().up(Input::MOUSE);
    _cage.pass(_cage.dice.between(-100, 100));
    input().up(SECOND_FINGER);
}

void Paws::tapAnywhere() {
    tapAt({_cage.dice.between(0, stage().width()), _cage.dice.between(0, stage().height())});
}

bool Paws::tapThroughHud() {
    if (DialogManager::isDialogs())
        return false;
    const std::vector<DisplayObject*> holes = Sight::holes(dynamic_cast<DisplayObject*>(Display::screenMap()));
    if (!holes.empty())
        tapAt(Sight::middleOf(*_cage.dice.oneOf(holes)));
    return !holes.empty();
}

void Paws::tapAt(Point place) {
    _cage.diary.note("tap on ", Sight::nameOf(*stage().targetAt(place)), " at ", toInt32(place.x), ", ",
                     toInt32(place.y));
    input().tap(place.x, place.y);
}

/// A flick, or a slow finger that thinks better of it.
void Paws::drag() {
    const bool isFlick = _cage.dice.chance(0.5);
    const double seconds = isFlick ? _cage.dice.between(0.03, 0.2) : _cage.dice.between(0.3, 2);
    _cage.diary.note(isFlick ? "flick" : "drag", " for ", seconds, " s");
    const Point from = aim();
    const double reach = _cage.dice.chance(0.6) ? 150 : 900;
    Point way{_cage.dice.between(-reach, reach), _cage.dice.between(-reach, reach)};
    if (_cage.dice.chance(0.7)) // lists and strips go along one axis
        (_cage.dice.chance(0.5) ? way.x : way.y) = 0;
    const Point to{std::clamp(from.x + way.x, 0.0, stage().width() - 1),
                   std::clamp(from.y + way.y, 0.0, stage().height() - 1)};
    input().drag(from, to, seconds);
    _cage.pass(seconds * 1000 + 50);
}

void Paws::rub() {
    DisplayObject* button = chooseButton();
    if (!button)
        return;
    _cage.diary.note("rubs ", Sight::nameOf(*button));
    const Rect area = button->boundsIn(nullptr);
    const auto anywhere = [&]() -> Point {
        return {_cage.dice.between(area.x, area.right()), _cage.dice.between(area.y, area.bottom())};
    };
    const Point from = anywhere();
    const double seconds = _cage.dice.between(0.05, 1);
    input().drag(from, anywhere(), seconds);
    _cage.pass(seconds * 1000 + 50);
}

void Paws::flick(Slot piece, Slot neighbour) {
    lift();
    _cage.diary.note("flicks a piece");
    const FruitField& field = *runningGame()->field();
    const Point from = field.toGlobal(piece.center());
    const Point way = field.toGlobal(neighbour.center()) - from;
    input().drag(from, from + way * _cage.dice.between(1, 4), _cage.dice.between(0.01, 0.1));
    _cage.pass(300);
}

void Paws::hold() {
    lift();
    _cage.diary.note("hold");
    const Point place = aim();
    input().down(RESTING_FINGER, place.x, place.y);
}

void Paws::lift() {
    input().up(RESTING_FINGER);
}

void Paws::pressBack() {
    _cage.diary.note("back key");
    input().key(Key::Back);
}

// With a plan

/// False when none is shown. A film runs to its end.
bool Paws::answerCard(double yesShare) {
    if (alerts().shown())
        input().key(Key::Enter);
    else if (!hasOverlayCard())
        return false;
    else if (!_cage.dice.chance(yesShare) || !tap(Sight::named(*stage().overlay(), "BtnYes")))
        _cage.dice.chance(yesShare) ? void() : pressBack();
    return true;
}

void Paws::followMapTutorial() {
    if (const DisplayObject* hand = Sight::named(stage(), "TutorialHand"))
        tapAt(hand->toGlobal({}));
    else if (tutorialState().onScreen)
        tapAnywhere();
    else if (TesselBaseDialog* dialog = DialogManager::currentDialog(); dialog && !tap(Traveller::wayOn(*dialog)))
        leave(*dialog);
}

void Paws::getOn(bool wantsToWin) {
    if (answerCard(0.95))
        return;
    _traveller.isCareless = !wantsToWin;
    if (isOnTour()) {
        followMapTutorial();
    } else if (TesselBaseDialog* dialog = DialogManager::currentDialog()) {
        if (!_cage.dice.chance(0.7) || !tap(Traveller::wayOn(*dialog)))
            _cage.dice.chance(0.5) ? leave(*dialog) : void(tapButton());
    } else if (runningGame()) {
        _traveller.play(*runningGame());
    } else if (screenState().isMine() || (Display::mainMap() && _cage.dice.chance(0.4))) {
        tapButton();
    } else if (Display::isMapReady()) {
        if (!Traveller::tapLevel(Display::mirelWorld() ? player().mirel_level() : player().level()))
            _cage.dice.chance(0.5) ? drag() : void(tapButton());
    }
}

void Paws::goToMap() {
    if (answerCard(0.5))
        return;
    _traveller.isCareless = false;
    if (isOnTour())
        followMapTutorial();
    else if (TesselBaseDialog* dialog = DialogManager::currentDialog())
        leave(*dialog);
    else if (runningGame() && runningGame()->panel()->checkUseBooster() && !tutorialState().onScreen)
        pressBack(); // which lets go of it
    else if (runningGame() && (tutorialState().onScreen || isInFirstLevel() || _cage.dice.chance(0.3)))
        _traveller.play(*runningGame());
    else if (runningGame() || screenState().isMine())
        pressBack();
}

void Paws::leave(TesselBaseDialog& dialog) {
    if (!dialog.dialogActive)
        return;
    if (dialog.id() == Dialogs::PopupLevelExit)
        tap(Sight::named(dialog, isInFirstLevel() ? "BtnReplay" : "BtnExitPopup"));
    else if (_cage.dice.chance(0.3))
        pressBack();
    else if (!tap(Sight::named(dialog, "BtnCloseViolet")))
        tapButton();
}

} // namespace game
