/*
 * Turns the blast of a cross into a series of queued tasks: a first pause, then the removals of
 * each ring with a short pause after them. play() adds the light, walks outward ring by ring and
 * remembers for each arm whether it has been stopped.
 */
#include "match3/specials/pieces/CrossExplosionAnimation.h"

#include "core/log/Log.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"
#include "match3/specials/pieces/MatchLFinishAnimation.h"

namespace game {

namespace {

constexpr double FIRST_PAUSE_MS = 200;
constexpr double RING_PAUSE_MS = 70;

} // namespace

void CrossExplosionAnimation::play() const {
    Log::i("Fruit.playMatchLFinish");
    const auto light = make<MatchLFinishAnimation>(_color);
    light->setPosition(_centre.center());
    _field.animationBackLayer()->add(light);

    TaskManager& tasks = *PlayedLevel::instance()->taskManager();
    // The pauses and removals share this priority, so the rings are kept apart by the order in
    // which they are added.
    const int priority = tasks.maxPriority() + 1;
    tasks.addTask(make<TaskDelay>(FIRST_PAUSE_MS), priority);

    struct Arm {
        Direction way;
        bool stopped = false;
    } arms[] = {{NEAR_TOP}, {NEAR_RIGHT}, {NEAR_BOTTOM}, {NEAR_LEFT}};
    for (int ring = 1; ring < FIELD_MAX_SIZE; ++ring) {
        bool struck = false;
        for (Arm& arm : arms) {
            Cell* cell = _field.getCellAt(_centre + arm.way * ring);
            if (arm.stopped || !cell)
                continue;
            arm.stopped = !_field.reaches(_centre, cell->slot());
            if (arm.stopped)
                continue;
            tasks.addTask(make<TaskRemoveOne>(cell, Shape::None, RANK_L + _color, NO_BOOSTER, _exploder), priority);
            // Decided after the hit is queued, so a fruit that blocks waves is struck itself and
            // shields what lies behind it.
            arm.stopped = cell->fruit() && cell->fruit()->blockerWaves();
            struck = true;
        }
        // A ring that strikes nothing adds no pause. Three struck rings take 200 + 3 * 70 = 410 ms
        // of pauses.
        if (struck)
            tasks.addTask(make<TaskDelay>(RING_PAUSE_MS), priority);
    }
}

} // namespace game
