#include "match3/elements/guns/TaskGunShot.h"

#include "core/GameConstants.h"
#include "core/log/Log.h"
#include "match3/animations/Flourish.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/elements/guns/Gun.h"
#include "match3/elements/guns/TaskGunChangeColor.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"
#include "match3/screen/GoalFlights.h"
#include "match3/screen/LevelScreen.h"

namespace game {

namespace {

/// Seconds: the smoke rises on a cell when its piece has burst.
constexpr double SMOKE_DELAY = 0.1, SMOKE_STEP = 0.05;

} // namespace

TaskGunShot::TaskGunShot(Slot pos, GunAim aim, Gun* gun) : TaskExplosion(pos), _aim(aim), _gun(gun) {
    _initiatorType = GUN;
    setExploder(gun);
}

void TaskGunShot::start() {
    if (!_gun->slot()) // deleted since it was set off
        return finish();
    startDelay(DELAY_SHOOT);
    _gun->playShoot();
    countShot();
    TaskExplosion::start();
}

void TaskGunShot::countShot() const {
    PlayedLevel& level = *game();
    if (!level.victoryCondition()->isCondition(FIREBALL))
        return;
    if (level.isDominoLevel())
        level.panel()->setScore(level.panel()->score() + GameConstants::DOMINO_GUNSHOT_SCORE);
    GoalFlights::countSpecial(FIREBALL, 0);
}

/// Urgent tasks run in reverse order, so all is queued from the end.
void TaskGunShot::addTasks() {
    taskManager()->addUrgentTask(make<TaskGunChangeColor>(_gun), priority());
    const std::vector<Slot> ray = Gun::getExplode(_pos, _aim);
    constexpr double CELL_PAUSE_MS = 25;
    for (auto slot = ray.rbegin(); slot != ray.rend(); ++slot) {
        if (field()->isNoneCell(*slot)) {
            Log::e(concat(LOG_CH, "::removeCells - попытка уничтожить фрукт в не существующей клетке"));
            continue;
        }
        queueHit(*slot);
        Flourish::showIn(SMOKE_DELAY + SMOKE_STEP * static_cast<double>(ray.rend() - slot), "Gunsmoke", slot->center());
        if (*slot != ray.front())
            taskManager()->addUrgentTask(make<TaskDelay>(CELL_PAUSE_MS), priority());
    }
}

void TaskGunShot::queueHit(Slot slot) {
    Cell* cell = field()->getCellAt(slot);
    taskManager()->addUrgentTask(make<TaskRemoveOne>(cell, Shape::None, GUN, NO_BOOSTER, _gun), priority());
    if (const auto* other = dynamic_cast<const Gun*>(cell->fruit()))
        _gun->addBrokenGun(*other);
}

} // namespace game
