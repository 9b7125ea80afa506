#pragma once

#include "tutorials/level/LessonStep.h"
#include "tutorials/overlay/TutorialOverlay.h"

namespace game {

class LevelScreen;

/// Where the hand leads in a booster step.
enum class BoosterStage { Button, FirstCell, SecondCell, Apply, Applied };

/// What a step lights, opens and points at, as the screen and the board lie now.
TutorialOverlay::Scene sceneOf(const LessonStep& step, BoosterStage stage, LevelScreen& screen);

} // namespace game
