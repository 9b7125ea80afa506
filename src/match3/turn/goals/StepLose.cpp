#include "match3/turn/goals/StepLose.h"

#include "core/log/Log.h"
#include "match3/play/PlayedLevel.h"
#include "match3/screen/LevelScreen.h"

#include <algorithm>

namespace game {

void StepLose::draw() {
    if (PlayedLevel* game = PlayedLevel::instance())
        game->panel()->drawTime(_start, left());
}

void StepLose::stepDone() {
    setLeft(std::max(0, left() - 1));
    draw();
    Log::i("[StepLose]::stepDone - steps left: ", left());
}

void StepLose::addSteps(int steps) {
    _left.add(steps);
    _start = left();
    draw();
}

} // namespace game
