#include "widgets/level/TweenStar.h"

#include "engine/tween/Scheduler.h"

namespace game {

namespace {

constexpr double TWEEN_ROTATION = -3 * PI / 180;
constexpr std::array TWEEN_UP_LIST = {10, 12, 15}; ///< pixels

} // namespace

void TweenStar::made() {
    const Rect own = _star->boundsIn(_star);
    setPosition(_star->matrix().apply(Point{own.width / 2, own.height / 2}));
    _star->parent()->add(this);
    add(_star);
    _star->setPosition(_star->position() - position());

    tween(this, TWEEN_DURATION_SEC)
        ->to("rotation", TWEEN_ROTATION)
        ->to("y", y() + TWEEN_UP_LIST.at(_index))
        ->delay((2 - _index) * TWEEN_DURATION_SEC / 2)
        ->repeat(0)
        ->reverse()
        ->owner(this);
}

} // namespace game
