#include "match3/specials/supers/TaskSuperSuper.h"

#include "engine/formats/Numbers.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"
#include "match3/specials/supers/TaskPlayWave.h"

namespace game {

namespace {

constexpr int LAST_PAUSE_MS = 130;
constexpr double PAUSE_GROWTH = 1.1; ///< from ring to ring inward

} // namespace

void TaskSuperSuper::start() {
    Task::start();
    _merge = make<SwapSuperSuperAnimation>(_first, _second, field());
    _merge->play({[this] { onMerged(); }, this});
}

void TaskSuperSuper::onMerged() {
    _first->deleteRemoveTasks();
    _second->deleteRemoveTasks();
    queueRings(_merge->wavePoints());
    for (Fruit* super : {_first, _second})
        putInFront(make<TaskRemoveOne>(super, Shape::None, FRUIT_S_S));
    finish();
}

/// From the farthest inward, so the nearest ring runs first, after the longest pause.
void TaskSuperSuper::queueRings(const std::vector<WaveRing>& rings) {
    int pauseMs = LAST_PAUSE_MS;
    for (auto ring = rings.rbegin(); ring != rings.rend(); ++ring) {
        queueHits(*ring);
        if (ring == rings.rbegin())
            continue;
        putInFront(make<TaskPlayWave>(*std::prev(ring)));
        putInFront(make<TaskDelay>(pauseMs));
        pauseMs = toInt32(pauseMs * PAUSE_GROWTH);
    }
}

void TaskSuperSuper::queueHits(const WaveRing& ring) {
    for (const WavePoint& point : ring) {
        Cell* cell = field()->getCellAt(Slot(point.pos));
        if (cell && !cell->isWhiteCell() && !field()->isCloseDoorsArea(cell->slot()))
            putInFront(make<TaskRemoveOne>(cell, Shape::None, FRUIT_S_S));
    }
}

void TaskSuperSuper::putInFront(Ref<Task> task) {
    taskManager()->addUrgentTask(std::move(task), priority());
}

} // namespace game
