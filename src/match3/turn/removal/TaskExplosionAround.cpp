#include "match3/turn/removal/TaskExplosionAround.h"

#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/turn/LevelState.h"

namespace game {

namespace {

constexpr double PUSH_DISTANCE = 1.5 * CELL_WIDTH; ///< from the bomb
constexpr double PUSH_TIME = 0.2;
constexpr double SWELL = 1.2;
constexpr double SWELL_TIME = 0.02;
constexpr double RETURN_TIME = 0.1;

} // namespace

std::vector<Slot> TaskExplosionAround::wantDestroy() {
    std::vector<Slot> slots;
    for (int dx = -_radius; dx <= _radius; ++dx)
        for (int dy = -_radius; dy <= _radius; ++dy)
            if (const Slot slot = _pos + GridPoint{dx, dy}; slot && field()->reaches(_pos, slot))
                slots.push_back(slot);
    return slots;
}

void TaskExplosionAround::startAnim() {
    for (const Slot slot : wantDestroy()) {
        Fruit* fruit = field()->getFruitAt(slot);
        if (fruit && slot != _pos && fruit->cell()->canSwap() && !isOneOf(fruit->rank(), RANK_OTHER, RANK_S, FLOWERS))
            push(*fruit);
    }
    startDelay(0);
}

void TaskExplosionAround::push(Fruit& fruit) const {
    const Slot home = fruit.slot();
    const Point way = home.corner() - _pos.corner();
    const Point target = _pos.corner() + way * (PUSH_DISTANCE / way.length());
    const auto land = [&fruit, home] {
        fruit.completeBombTween();
        if (fruit.slot() == home) // it has lives left, or its removal is still to come
            tween(&fruit, RETURN_TIME)->to("x", home.corner().x)->to("y", home.corner().y)->owner(&fruit);
    };

    field()->fruitLayer()->add(&fruit);
    tween(&fruit, PUSH_TIME, "easeOut")->to("x", target.x)->to("y", target.y)->onDone(land)->owner(&fruit);
    // Back to its full size, not to the present one: another bomb may be swelling it.
    Tween* settle = tween(&fruit, PUSH_TIME - SWELL_TIME, "easeOutBounce")->to("fruitScale", 1)->owner(&fruit);
    tween(&fruit, SWELL_TIME, "easeOut")->to("fruitScale", SWELL)->next(settle)->owner(&fruit);
}

void TaskExplosionAround::endDelay() {
    if (!isRun())
        return; // the level was decided in the frame between
    removeCells();
    finish();
}

} // namespace game
