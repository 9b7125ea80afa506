#include "match3/specials/supers/yellow/TaskSuperFruitYellow.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/time/Clock.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"
#include "match3/specials/supers/SuperEffects.h"
#include "match3/specials/supers/yellow/SuperYellowTornadoAnimation.h"
#include "match3/specials/supers/yellow/TaskYellowColumns.h"

#include <algorithm>

namespace game {

namespace {

constexpr double LEAD_IN_MS = 300;
constexpr double TORNADO_MS = 2000;

bool canMerge(const Fruit& fruit) {
    return TaskSuperFruitYellow::of(fruit) && !fruit.isInClosedArea() && fruit.cell()->chainLife() <= 1;
}

/// Moves the offsets of `from`, last first and shifted, to the end of `into`; true when one was new there.
bool takeLines(std::vector<int>& into, std::vector<int>& from, int shift) {
    const size_t known = into.size();
    for (; !from.empty(); from.pop_back())
        if (const int offset = from.back() + shift; std::find(into.begin(), into.end(), offset) == into.end())
            into.push_back(offset);
    return into.size() > known;
}

} // namespace

TaskSuperFruitYellow* TaskSuperFruitYellow::of(const Fruit& fruit) {
    const auto& effects = fruit.getRemoveTasks();
    return effects.empty() ? nullptr : dynamic_cast<TaskSuperFruitYellow*>(effects.front().get());
}

void TaskSuperFruitYellow::onMatched(Slot pos) {
    setPos(pos);
    // This task is not queued yet, so what it merges is removed after the whole cascade. A super that a jewel or a
    // door has kept from the lines is still there by then, and would leave a gap.
    if (doubleYellow(exploder()))
        taskManager()->addTask(make<TaskFall>(), priority() + 1);
    showAnimByTimeout(pos);
}

void TaskSuperFruitYellow::addTasks() {
    if (!_pos)
        return;
    doubleYellow(field()->getFruitAt(_pos));
    taskManager()->addTask(make<TaskDelay>(LEAD_IN_MS), priority() + 1);
    taskManager()->addTask(make<TaskYellowRows>(_pos, horizontal, FRUIT_YELLOW_S), priority() + 1);
    taskManager()->addTask(make<TaskYellowColumns>(_pos, vertical, FRUIT_YELLOW_S), priority() + 1);
}

/// The scan starts anew whenever a line is added.
bool TaskSuperFruitYellow::doubleYellow(const Fruit* except) {
    bool merged = false;
    const auto addsLine = [&](Slot slot) {
        Fruit* fruit = field()->getFruitAt(slot);
        if (!fruit || fruit == except || !canMerge(*fruit))
            return false;
        merged = true;
        return absorb(*fruit);
    };
    for (bool grown = true; grown;) {
        const std::vector<Slot> slots = slotsOnLines();
        grown = std::find_if(slots.begin(), slots.end(), addsLine) != slots.end();
    }
    return merged;
}

std::vector<Slot> TaskSuperFruitYellow::slotsOnLines() const {
    std::vector<Slot> slots;
    for (const int offset : horizontal)
        for (int x = 0; x < FIELD_MAX_SIZE; ++x)
            slots.emplace_back(x, _pos.y() + offset);
    for (const int offset : vertical)
        for (int y = 0; y < FIELD_MAX_SIZE; ++y)
            slots.emplace_back(_pos.x() + offset, y);
    return slots;
}

bool TaskSuperFruitYellow::absorb(Fruit& other) {
    const Ref<TaskSuperFruitYellow> effect = of(other);
    const GridPoint way = other.slot().point() - _pos.point();
    const bool newRow = takeLines(horizontal, effect->horizontal, way.y);
    const bool newColumn = takeLines(vertical, effect->vertical, way.x);
    other.deleteRemoveTasks();
    effect->showAnimByTimeout(other.slot());
    taskManager()->addTask(make<TaskRemoveOne>(other.cell(), Shape::None, FRUIT_YELLOW_S), priority() + 2);
    return newRow || newColumn;
}

void TaskSuperFruitYellow::showAnimByTimeout(Slot pos) {
    if (!pos || std::exchange(_tornadoShown, true))
        return;
    const auto tornado = make<SuperYellowTornadoAnimation>();
    SuperEffects::show(tornado, pos.center());
    SoundManager::playSound(MSound::USE_YELLOW);
    after(
        TORNADO_MS, [spinning = tornado.get()] { spinning->playFinish(); }, tornado);
}

} // namespace game
