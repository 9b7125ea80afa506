#include "match3/turn/input/SwapAnimation.h"

#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/play/LevelState.h"

namespace game {

namespace {

constexpr double HALF = SwapAnimation::DURATION / 2;
constexpr double AROUND_ANIMATION_DISTANCE = 5;

void slide(Fruit* fruit, Point target, double scale) {
    fruit->parent()->add(fruit);
    tween(fruit, SwapAnimation::DURATION)->to("x", target.x)->to("y", target.y)->owner(fruit);
    Tween* back = tween(fruit, HALF)->to("fruitScale", 1)->owner(fruit);
    tween(fruit, HALF)->to("fruitScale", scale)->next(back)->owner(fruit);
}

} // namespace

SwapAnimation::SwapAnimation(Fruit* first, Fruit* second, Callback<> onComplete)
    : _first(first), _second(second), _onComplete(std::move(onComplete)) {}

void SwapAnimation::start() const {
    if (!_first->parent() || !_second->parent())
        return _onComplete();
    slide(_second, _first->slot().corner(), 0.5);
    slide(_first, _second->slot().corner(), 1.5);
    if (affectElementsAround)
        pushNeighbors();
    call(DURATION, _onComplete, levelOwner());
}

void SwapAnimation::pushNeighbors() const {
    for (const Direction way : NEAR) {
        Fruit* fruit = FruitField::current()->getFruitAt(_second->slot() + way);
        if (!fruit || fruit == _first || fruit->isStatic())
            continue;
        const Point pushed = fruit->position() + Point{1.0 * way.x, 1.0 * way.y} * AROUND_ANIMATION_DISTANCE;
        tween(fruit, HALF)->to("x", pushed.x)->to("y", pushed.y)->repeat(2)->reverse()->owner(fruit);
    }
}

} // namespace game
