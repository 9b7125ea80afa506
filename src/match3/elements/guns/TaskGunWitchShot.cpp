#include "match3/elements/guns/TaskGunWitchShot.h"

#include "core/log/Log.h"
#include "core/util/Utils.h"
#include "match3/board/FruitField.h"
#include "match3/board/covers/TaskDelayAddEffects.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/cascade/LateTasks.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/cascade/removal/TaskAddFruit.h"
#include "match3/cascade/removal/TaskDeleteFruit.h"
#include "match3/elements/guns/GunWitch.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

#include <algorithm>

namespace game {

namespace {

constexpr double CELL_PAUSE_MS = 90;
constexpr double FIRST_EFFECT_MS = 1;

bool isEffectBullet(int bullet) {
    return isOneOf(bullet, FRUIT_EFFECT_CHAIN_2, FRUIT_EFFECT_CHAIN_3, FOG) || isTypeMaple(bullet);
}

} // namespace

TaskGunWitchShot::TaskGunWitchShot(Slot pos, GunAim aim, GunWitch* gun) : TaskExplosion(pos), _aim(aim), _gun(gun) {
    _initiatorType = GUN_WITCH;
    setExploder(gun);
}

void TaskGunWitchShot::start() {
    if (!_gun->slot()) // destroyed since it took aim
        return finish();
    startDelay(DELAY_SHOOT);
    TaskExplosion::start();
}

/// Urgent tasks run in reverse order, so the ray is walked from its far end.
void TaskGunWitchShot::addTasks() {
    const std::vector<Slot> ray = _aim.ray(*field(), _pos);
    const int bullet = chooseBullet(ray);
    bool anySuitable = false;
    for (auto slot = ray.rbegin(); slot != ray.rend(); ++slot) {
        const Cell* cell = field()->getCellAt(*slot);
        if (!cell) {
            Log::e("попытка заменить фрукт в не существующей клетке");
        } else if (isSuitable(*cell, bullet)) {
            anySuitable = true;
            const bool nearest = *slot == ray.front();
            if (queueBullet(*cell, bullet, nearest) && !nearest)
                taskManager()->addUrgentTask(make<TaskDelay>(CELL_PAUSE_MS), priority());
        }
    }
    if (!anySuitable)
        return;
    _gun->playShoot();
    taskManager()->addTask(make<TaskFall>(), priority());
}

/// A line that already holds a cloud gets more of them, if the gun has the thin one.
int TaskGunWitchShot::chooseBullet(const std::vector<Slot>& ray) const {
    const auto holdsCloud = [](Slot slot) {
        const Fruit* fruit = field()->getFruitAt(slot);
        return fruit && fruit->fruitType() == CLOUD;
    };
    if (_gun->hasBullet(CLOUD) && std::any_of(ray.begin(), ray.end(), holdsCloud))
        return CLOUD;
    return _gun->getBulletByPersent(Utils::random());
}

bool TaskGunWitchShot::isSuitable(const Cell& cell, int bullet) {
    const Fruit* fruit = cell.fruit();
    if (!fruit || fruit->rank() == BUTTERFLY)
        return false;
    if (!isEffectBullet(bullet) && game()->lateTasks()->isIn(fruit))
        return false; // the player is about to aim it
    if (bullet == FOG)
        return field()->canAddFog(cell.slot());
    const bool takesBombs = isFruitTypeFlower(bullet) || isTypeMaple(bullet);
    return field()->canChangeElement(&cell) || (takesBombs && fruit->isBomb() && !cell.isMaple());
}

/// False when a coloured cloud finds no colour to take.
bool TaskGunWitchShot::queueBullet(const Cell& cell, int bullet, bool nearest) {
    if (isEffectBullet(bullet)) {
        const double delay = nearest ? FIRST_EFFECT_MS : CELL_PAUSE_MS;
        taskManager()->addUrgentTask(make<TaskDelayAddEffects>(delay, bullet, cell.slot()), priority() + 2);
    } else if (rankFromType(bullet) != COLORED_CLOUD) {
        queueElement(cell, bullet);
    } else if (const int color = cell.fruit()->color(); isColor(color)) {
        queueElement(cell, COLORED_CLOUD + color);
    } else {
        return false;
    }
    return true;
}

/// Only clouds and flowers get the cell cleared for them.
void TaskGunWitchShot::queueElement(const Cell& cell, int code) {
    const ElementEntry* entry = game()->levelParams()->getElementDataAt(cell.slot());
    const Ref<Fruit> element = FruitFactory::create(code, entry ? entry->data : Value());
    if (element && (element->isCloud() || element->isFlower()))
        taskManager()->addUrgentTask(make<TaskDeleteFruit>(cell.fruit()), priority() + 2);
    taskManager()->addUrgentTask(make<TaskAddFruitAt>(0, element, cell.slot()), priority() + 1);
}

} // namespace game
