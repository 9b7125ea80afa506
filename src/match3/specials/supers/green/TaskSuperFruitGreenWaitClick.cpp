/*
 * Chooses a ray for a green super and queues the hits along it. The player's tap and the random
 * choice of a won level both meet in aimAt(), which checks the target and turns it into a
 * direction; strike() then queues a guard, the removal of the super and the ray. Where nothing can
 * be aimed at, giveUp() removes the super without any hits. The picker lives from start() to
 * stop() and is made anew on the next start.
 */
#include "match3/specials/supers/green/TaskSuperFruitGreenWaitClick.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/util/Utils.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"
#include "match3/specials/supers/FruitSuper.h"
#include "match3/specials/supers/SuperElementEvent.h"
#include "match3/specials/supers/green/FieldStateSuperGreenWait.h"

#include <algorithm>

namespace game {

bool TaskSuperFruitGreenWaitClick::canStrike(Slot from, Slot target) {
    return field()->getCellAt(target) && field()->reaches(from, target);
}

std::optional<Direction> TaskSuperFruitGreenWaitClick::rayThrough(Slot from, Slot target) {
    const GridPoint way = target.point() - from.point();
    // On a ray the step is straight or equally long both ways: from (2, 2), the cell (5, 5) is 3
    // and 3 away and counts, while (4, 3) is 2 and 1 away and does not.
    const bool onRay = way.x == 0 || way.y == 0 || way.x == way.y || way.x == -way.y;
    return target && target != from && onRay ? std::optional(getDirection(from, target)) : std::nullopt;
}

void TaskSuperFruitGreenWaitClick::start() {
    TaskSuperAim::start();
    if (!_pos) {
        Log::e("[TaskSuperFruitGreenWaitClick]::start - не задана позиция");
        finish();
        return;
    }
    _super->playActiveAnimation();
    _picker = make<SuperGreenAnimation>(_pos);
    _picker->addAroundAnimations();

    // Nobody is asked any more once the level is won.
    if (game()->isGameWin()) {
        touchRandom();
    } else if (hasRay()) {
        const auto state = make<FieldStateSuperGreenWait>(_pos);
        state->on(SuperElementEvent::GREEN_TOUCH_CELL, this, &TaskSuperFruitGreenWaitClick::onTouchCell);
        askPlayer(state);
    } else {
        giveUp();
    }
}

void TaskSuperFruitGreenWaitClick::stop() {
    TaskSuperAim::stop();
    // start() builds a new picker, so an old one must not stay on the board.
    discard(_picker);
}

/// A white cell is not seen, so the player would never think of tapping it.
bool TaskSuperFruitGreenWaitClick::hasRay() const {
    return std::any_of(ALL_SLOTS.begin(), ALL_SLOTS.end(), [this](Slot slot) {
        return rayThrough(_pos, slot) && canStrike(_pos, slot) && !field()->isWhiteCell(slot);
    });
}

/// The nearest element on each ray.
std::vector<Slot> TaskSuperFruitGreenWaitClick::checkAvailableCells() const {
    std::vector<Slot> cells;
    for (const Direction way : {NEAR_LEFT_TOP, NEAR_LEFT, NEAR_LEFT_BOTTOM, NEAR_TOP, NEAR_BOTTOM, NEAR_RIGHT_TOP,
                                NEAR_RIGHT, NEAR_RIGHT_BOTTOM}) {
        Slot slot = _pos + way;
        // Empty cells are passed over to find something worth hitting; canStrike() then drops a
        // ray that ends without a cell or out of reach.
        while (slot && field()->isEmptyCell(slot))
            slot = slot + way;
        if (canStrike(_pos, slot))
            cells.push_back(slot);
    }
    Log::n("[TaskSuperFruitGreenWaitClick]::checkAvailableCells - availableCells.length = ", cells.size());
    return cells;
}

void TaskSuperFruitGreenWaitClick::touchRandom() {
    std::vector<Slot> cells = checkAvailableCells();
    // With at most one cell per ray in the list, the choice is even among the directions, however
    // long they are.
    if (const std::optional<Slot> target = Utils::arrayRandomPop(cells)) {
        aimAt(*target);
    } else {
        Log::e("[TaskSuperFruitGreenWaitClick]::touchRandom - cellPoint=", target);
        giveUp();
    }
}

void TaskSuperFruitGreenWaitClick::onTouchCell(SuperElementEvent& event) {
    aimAt(event.cellIndex);
}

void TaskSuperFruitGreenWaitClick::aimAt(Slot target) {
    // Returns without ending the aim, so the super is not used up by such a tap.
    if (!canStrike(_pos, target)) {
        Log::e("[TaskSuperFruitGreenWaitClick]::onTouchCell - canStrike = false");
        return;
    }
    const std::optional<Direction> way = rayThrough(_pos, target);
    Log::i("[TaskSuperFruitGreenWaitClick]::onTouchCell - at ", target, ", rotate to ",
           way ? concat("(x=", way->x, ", y=", way->y, ")") : "null");
    // The super's own cell gives no direction, and neither does a cell between the rays, so both
    // leave the aim open.
    if (target == _pos)
        Log::e("[TaskSuperFruitGreenWaitClick]::onTouchCell - cell == pos");
    else if (way)
        strike(*way);
}

void TaskSuperFruitGreenWaitClick::strike(Direction way) {
    // Queued ahead of the removals to hold them back while the leaves fly. The leaves end it early
    // when they have covered the ray; its own time is the limit otherwise.
    const auto guard = make<TaskDelay>(BASE_DELAY_MS);
    taskManager()->addTask(guard, priority() + 1);
    queueSuperRemoval();
    queueRay(way);
    Log::i("[TaskSuperFruitGreenWaitClick]::onTouchCell - SG.onTouchCell direction");
    // The guard is handed over along with the callback, which itself holds just a bare pointer to
    // it.
    _picker->cellTouchedAnimation(way, {[waiting = guard.get()] { waiting->terminate(); }, guard});
    SoundManager::playSound(MSound::USE_GREEN_1);
    endAim();
}

/// It begins on the super's own cell, whose layers so take a second hit.
void TaskSuperFruitGreenWaitClick::queueRay(Direction way) {
    // The ray ends at the edge or where reaches() says no, while missing and white cells are
    // skipped.
    for (Slot slot = _pos; slot && field()->reaches(_pos, slot); slot = slot + way) {
        Cell* cell = field()->getCellAt(slot);
        if (!cell || cell->isWhiteCell())
            continue;
        taskManager()->addTask(make<TaskRemoveOne>(cell, Shape::None, FRUIT_GREEN_S), priority() + 1);
        // Such a piece still takes its hit, but shields the cells behind it.
        if (cell->fruit() && cell->fruit()->blockerWaves())
            return;
    }
}

void TaskSuperFruitGreenWaitClick::giveUp() {
    // The super goes even though it hits nothing; otherwise it would stay on the board after being
    // activated.
    queueSuperRemoval();
    endAim();
}

} // namespace game
