/*
 * Moves one piece along its way points from the times it is given. The first call records the
 * start, and each later call raises the speed, turns the elapsed time into a distance and spends
 * that along the path.
 */
#include "match3/cascade/fall/FruitFallTrajectory.h"

#include "engine/tween/Scheduler.h"
#include "match3/board/fruit/Fruit.h"

#include <cmath>

namespace game {

namespace {

constexpr double ACCELERATION = CELL_WIDTH / 35000.0;            ///< pixels per ms²
// The cell width cancels out in the time for one cell at this speed: it is the root of 35000,
// about 187 ms, so SHOW_TIME is about 0.187 s.
const double START_SPEED = std::sqrt(CELL_WIDTH * ACCELERATION); ///< pixels per ms
const double SHOW_TIME = CELL_WIDTH / START_SPEED / 1000;        ///< seconds in which a new piece fades in

} // namespace

bool FruitFallTrajectory::updateFruitPosition(std::int64_t timeMs) {
    const std::optional<std::int64_t> lastTimeMs = std::exchange(_lastTimeMs, timeMs);
    if (!lastTimeMs) {
        setOff();
        return false;
    }

    const auto elapsedMs = static_cast<double>(timeMs - *lastTimeMs);
    _speed += ACCELERATION * elapsedMs;
    double distance = _speed * elapsedMs;
    const std::size_t passedBefore = _passed;
    for (; !isComplete(); ++_passed) {
        const Point way = _wayPoints[_passed] - _position;
        const double length = way.length();
        // A step can pass several points: with 50 pixels to go and the next point 40 away, the
        // piece passes it and goes 10 further. The length check avoids dividing by zero when the
        // piece already stands on the point.
        if (distance <= length && length > 0) {
            _position = _position + way * (distance / length);
            break;
        }
        _position = _wayPoints[_passed];
        distance -= length;
    }
    _fruit->setPosition(_position);
    return _passed > passedBefore;
}

void FruitFallTrajectory::setOff() {
    _position = _fruit->position();
    _speed = START_SPEED;
    if (_fruit->visible())
        return;
    _fruit->setVisible(true);
    _fruit->setAlpha(0);
    // Without a target: whoever ends the piece's tweens must not leave it half seen.
    const auto alpha = [fruit = _fruit] { return fruit->alpha(); };
    const auto setAlpha = [fruit = _fruit](double value) { fruit->setAlpha(value); };
    tween(nullptr, SHOW_TIME, "easeIn")->to(alpha, setAlpha, 1)->owner(_fruit);
}

} // namespace game
