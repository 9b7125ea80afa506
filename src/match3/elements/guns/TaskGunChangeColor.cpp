#include "match3/elements/guns/TaskGunChangeColor.h"

#include "match3/elements/guns/Gun.h"

namespace game {

namespace {

constexpr double DELAY_SECONDS = 0.75;

} // namespace

void TaskGunChangeColor::start() {
    Task::start();
    later(DELAY_SECONDS, [this] { finish(); });
}

void TaskGunChangeColor::finish() {
    if (_gun && _gun->slot())
        _gun->changeColor();
    Task::finish();
}

} // namespace game
