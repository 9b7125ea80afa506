/*
 * Blows the fruits around a cell outward, then removes the cells of the square. startAnim() pushes
 * the fruits and starts a delay of zero, whose end in endDelay() does the removal.
 */
#include "match3/specials/pieces/TaskExplosionAround.h"

#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/removal/BlowAway.h"

namespace game {

namespace {

constexpr double RETURN_TIME = 0.1;

} // namespace

std::vector<Slot> TaskExplosionAround::wantDestroy() {
    std::vector<Slot> slots;
    // Radius 1 gives at most 3 * 3 = 9 slots, the centre included.
    for (int dx = -_radius; dx <= _radius; ++dx)
        for (int dy = -_radius; dy <= _radius; ++dy)
            if (const Slot slot = _pos + GridPoint{dx, dy}; slot && field()->reaches(_pos, slot))
                slots.push_back(slot);
    return slots;
}

void TaskExplosionAround::startAnim() {
    for (const Slot slot : wantDestroy()) {
        Fruit* fruit = field()->getFruitAt(slot);
        // This limits only the push. A fruit that stays put here still has its slot in
        // wantDestroy().
        if (fruit && slot != _pos && fruit->cell()->canSwap() && !isOneOf(fruit->rank(), RANK_OTHER, RANK_S, FLOWERS))
            push(*fruit);
    }
    startDelay(0);
}

void TaskExplosionAround::push(Fruit& fruit) const {
    // Remembered before the push, so that its end can tell whether the fruit still belongs here;
    // one that has left or changed its slot must not be drawn back.
    const Slot home = fruit.slot();
    blowAway(fruit, _pos, [&fruit, home] {
        if (fruit.slot() == home) // it has lives left, or its removal is still to come
            tween(&fruit, RETURN_TIME)->to("x", home.corner().x)->to("y", home.corner().y)->owner(&fruit);
    });
}

void TaskExplosionAround::endDelay() {
    if (!isRun())
        return; // the level was decided in the frame between
    removeCells();
    finish();
}

} // namespace game
