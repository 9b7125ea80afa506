#pragma once

#include "tutorials/level/StepScene.h"

#include <deque>

namespace game {

class FruitGame;

/// Plays the steps of one level on one board: shows each when the board is at rest, and waits for what it asks for.
/// It disposes itself after the last one, and when the level is decided or restarted.
class Lesson : public Object {
public:
    /// The board is that of the running level.
    Lesson(FruitField& field, const std::vector<LessonStep>& steps);
    ~Lesson() override;
    void dispose() override;

    /// The step that is on screen, or none.
    const LessonStep* shownStep() const { return _isShown ? &_steps.front() : nullptr; }
    void redraw();
    /// Ends it as after its last step, which is announced.
    void complete();

private:
    void made() override;
    void listen();
    bool shows(LessonStep::Kind kind) const { return _isShown && _steps.front().kind() == kind; }
    bool isOver() const;

    // From step to step.
    void onBoardAtRest();
    void showStep();
    void hideStep();
    void endStep();
    void onTold();
    void onDialog();

    // Within a booster step.
    void onFrame();
    BoosterStage boosterStage() const;
    void onBoosterHalfUsed();

    Ref<FruitGame> _game;
    Weak<FruitField> _field;
    std::deque<LessonStep> _steps; ///< those that are left
    Ref<TutorialOverlay> _overlay;
    bool _isShown = false;
    BoosterStage _stage = BoosterStage::Button;
    bool _hasFirstCell = false; ///< the tornado has lifted its first piece
};

} // namespace game
