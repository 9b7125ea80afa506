/*
 * Runs a queue of tutorial steps against the events of the board. When the board comes to rest,
 * steps that no longer fit are dropped from the front and the first that fits is shown; the
 * matching game event, a tap or a booster's progress then ends it and takes it off the queue. A
 * step on screen is always the front one, so it has to be hidden before it is removed. While it
 * shows, the level's clock is held and the shared tutorial flag is set, and hiding undoes both.
 */
#include "tutorials/level/Lesson.h"

#include "core/events/ApplicationEvents.h"
#include "core/log/Log.h"
#include "match3/board/FruitField.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/screen/LevelScreen.h"
#include "match3/turn/FruitGame.h"
#include "state/Dispatchers.h"
#include "state/TutorialState.h"
#include "ui/controls/GuiEvent.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/view/GUIView.h"

namespace game {

namespace {

using Kind = LessonStep::Kind;

} // namespace

Lesson::Lesson(FruitField& field, const std::vector<LessonStep>& steps)
    : _game(FruitGame::instance()), _field(&field), _steps(steps.begin(), steps.end()) {}

Lesson::~Lesson() = default;

void Lesson::made() {
    auto& view = dynamic_cast<GUIView&>(_game->panel()->view());
    view.add(_overlay = make<TutorialOverlay>(view.picture("ImageWitch")));
    listen();
    if (_game->hasTutorLaunchedIfNeed && _game->panel()->isActive()) // after a restart the board waits already
        onBoardAtRest();
}

void Lesson::listen() {
    Dispatcher& board = *_field->dispatcher();
    board.on(GameScreenEvent::FIN_DO_STEP, this, &Lesson::onBoardAtRest);
    board.on(GameScreenEvent::BOOSTER_USED_STEP_1, this, &Lesson::onBoosterHalfUsed);
    // An event ends only a step of its own kind, so a swap leaves a booster step alone. Two events
    // stand for boosters: the first to come ends the step and clears `_isShown`, so the second
    // does not take another step off the queue.
    for (const auto& [event, kind] : {std::pair{GameScreenEvent::SWAP, Kind::Swap},
                                      {GameScreenEvent::APPLY_SUPER, Kind::Aim},
                                      {GameScreenEvent::BOOSTER_USED, Kind::Booster},
                                      {GameScreenEvent::TORNADO_ANIM_START, Kind::Booster}}) {
        board.on(event, this, [this, ended = kind] {
            if (shows(ended))
                endStep();
        });
    }
    _overlay->on(DisplayObject::FRAME, this, &Lesson::onFrame);
    DialogManager::instance().on(ApplicationEvents::DIALOG_SHOW, this, &Lesson::onDialog);
}

void Lesson::dispose() {
    if (disposed())
        return;
    keepForTurn();
    // Hidden while the front step and the panel can still be reached; otherwise the clock hold and
    // the shared flag would outlive the lesson.
    hideStep();
    if (!_overlay->disposed())
        _overlay->fadeAway();
    Object::dispose();
}

bool Lesson::isOver() const {
    // A restart gives the game another field, so a lesson whose field is gone or is no longer the
    // game's own counts as over.
    return !_field || _game->field() != _field.get() || _game->isGameWin() || _game->isOver();
}

// From step to step

/// The board waits for a move, or for the aim of a super.
void Lesson::onBoardAtRest() {
    if (isOver())
        return dispose();
    if (_isShown)
        return;
    LevelScreen& screen = *_game->panel();
    // A waiting super and an aim step belong together. If a super waits and a swap is in front,
    // the swap stays queued for the next rest; if an aim is in front and no super waits, that aim
    // is dropped.
    const bool superWaits = screen.checkUseSpecialItem();
    for (; !_steps.empty(); _steps.pop_front()) {
        const LessonStep& step = _steps.front();
        const bool aims = step.kind() == Kind::Aim;
        if (superWaits && !aims)
            return;
        if (aims == superWaits && step.fits(*_field) &&
            (step.kind() != Kind::Booster || screen.getBoosterItem(step.booster)))
            return showStep();
        Log::i("[HelperTL]", "Drop Step", step.token);
    }
    // Reached only when the queue has run empty, also when the last steps were all dropped unseen.
    complete();
}

void Lesson::showStep() {
    const LessonStep& step = _steps.front();
    Log::i("[HelperTL]", "Show Step", step.token);
    // Set before redraw(), which does nothing for a step that is not shown.
    _isShown = tutorialState().onScreen = true;
    _stage = BoosterStage::Button;
    _hasFirstCell = false;
    _game->holdClock(FruitGame::ClockHold::Tutorial, true);
    if (step.kind() == Kind::Booster) {
        _game->panel()->setBoosterTutorial(step.booster);
        _game->queueWinAddBooster(step.booster);
    }
    redraw();
}

void Lesson::redraw() {
    if (!_isShown)
        return;
    // The overlay goes, but the step still counts as shown: the clock stays held until the
    // booster's event ends it.
    if (_stage == BoosterStage::Applied)
        return _overlay->animateHide();
    TutorialOverlay::Scene scene = sceneOf(_steps.front(), _stage, *_game->panel());
    if (shows(Kind::Tell))
        scene.onTap = Callback<>([this] { onTold(); }, this);
    _overlay->show(std::move(scene));
}

void Lesson::hideStep() {
    // The exchange lets endStep(), onDialog() and dispose() call this in turn while the clock and
    // the flag are released only once.
    if (!std::exchange(_isShown, false))
        return;
    tutorialState().onScreen = false;
    _game->holdClock(FruitGame::ClockHold::Tutorial, false);
    if (_steps.front().kind() == Kind::Booster && _game->panel())
        _game->panel()->clearBoosterTutorial(_steps.front().booster);
    if (!_overlay->disposed())
        _overlay->animateHide();
}

void Lesson::endStep() {
    // Hiding reads the front step to clear its booster, so it comes before the removal. The next
    // step is not shown from here; it waits for the board to rest.
    hideStep();
    _steps.pop_front();
    if (_steps.empty())
        complete();
}

/// The wait for a move begins anew: that brings the next step, or the hints and the idling that were held back.
void Lesson::onTold() {
    // The last step disposes the lesson within endStep(), so the game is held by a local and no
    // member is read afterwards.
    const Ref<FruitGame> game = _game;
    endStep();
    game->stop();
    game->resume();
}

/// A dialog could not be closed under a step, so the step gives way, and comes again when the level goes on.
void Lesson::onDialog() {
    // A hidden step stays at the front of the queue, which is how it can come again. A booster
    // that has already been applied cannot be asked for twice, so its step ends instead.
    shows(Kind::Booster) && _stage == BoosterStage::Applied ? endStep() : hideStep();
}

void Lesson::complete() {
    // Disposed before the announcement, so a listener that asks for the tutorial finds none
    // running.
    dispose();
    displayDispatcher().dispatch(GuiEvent(GuiEvent::TUTORIAL_COMPLETE));
}

// Within a booster step

/// The hand follows what the booster panel shows, so a booster that is cancelled begins again.
void Lesson::onFrame() {
    if (isOver())
        return dispose();
    // Redraws only when the stage has changed, not at every frame.
    if (!shows(Kind::Booster) || boosterStage() == _stage)
        return;
    _stage = boosterStage();
    if (_stage == BoosterStage::Button) {
        _hasFirstCell = false;
        _game->panel()->setBoosterTutorial(_steps.front().booster);
    }
    redraw();
}

BoosterStage Lesson::boosterStage() const {
    // Checked from the outside in: another booster or none is picked, then the panel has closed,
    // then its apply button shows. What remains is the choice of a cell, the second one once the
    // tornado has its first.
    const BoosterControls& controls = _game->panel()->boosters();
    if (controls.wantUseBoosterID() != _steps.front().booster)
        return BoosterStage::Button;
    if (!controls.isPanelApplyVisible())
        return BoosterStage::Applied;
    if (controls.isApplyVisible())
        return BoosterStage::Apply;
    return _hasFirstCell ? BoosterStage::SecondCell : BoosterStage::FirstCell;
}

void Lesson::onBoosterHalfUsed() {
    if (!shows(Kind::Booster))
        return;
    // The tornado needs two cells and goes on to its second; for the other boosters the first half
    // completes the step.
    if (_steps.front().booster == BOOSTER_TORNADO)
        _hasFirstCell = true;
    else
        endStep();
}

} // namespace game
