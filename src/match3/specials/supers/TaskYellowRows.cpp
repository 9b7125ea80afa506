#include "match3/specials/supers/TaskYellowRows.h"

#include "core/log/Log.h"
#include "match3/board/FruitField.h"
#include "match3/turn/TaskDelay.h"
#include "match3/turn/TaskManager.h"
#include "match3/turn/removal/TaskRemoveOne.h"

#include <algorithm>

namespace game {

namespace {

/// All hits of a sweep come before the first of its pauses.
constexpr int REMOVAL_PRIORITY_STEP = 5;

} // namespace

/// Half a line.
struct TaskYellowRows::Side {
    Slot middle;
    Direction way;
    bool open; ///< until a door or a jewel ends it
};

TaskYellowRows::TaskYellowRows(Slot pos, std::vector<int> offsets, int initiatorType)
    : _pos(pos), _offsets(std::move(offsets)), _initiatorType(initiatorType) {}

void TaskYellowRows::start() {
    Task::start();
    const Sweep lines = sweep();
    disarmLinePieces(lines.disarmedRank);

    std::vector<Side> sides;
    for (const int offset : _offsets)
        if (const Slot middle = _pos + lines.across * offset)
            for (const Direction way : {lines.along, -lines.along})
                sides.push_back({middle, way, reachesLine(middle)});

    const auto onBoard = [&](int distance) { return _pos + lines.along * distance || _pos + lines.along * -distance; };
    for (int distance = lines.firstDistance; onBoard(distance); ++distance) {
        for (Side& side : sides)
            if (distance > 0 || side.way == lines.along) // the middle belongs to the first side
                hit(side, distance);
        taskManager()->addTask(make<TaskDelay>(ANIMATION_DELAY), priority() + 1);
    }
    finish();
}

bool TaskYellowRows::reachesLine(Slot middle) const {
    return middle == _pos || field()->reaches(_pos, middle);
}

void TaskYellowRows::disarmLinePieces(int rank) const {
    for (Fruit* piece : field()->getFruitsByRank(rank)) {
        if (piece->slot().y() == _pos.y()) {
            Log::n("Clean line removers");
            piece->deleteRemoveTasks();
        }
    }
}

void TaskYellowRows::hit(Side& side, int distance) const {
    const Slot slot = side.middle + side.way * distance;
    Cell* cell = field()->getCellAt(slot);
    if (!cell || !side.open)
        return;
    side.open = field()->reaches(side.middle, slot);
    if (side.open)
        taskManager()->addTask(make<TaskRemoveOne>(cell, Shape::None, _initiatorType),
                               priority() + REMOVAL_PRIORITY_STEP);
    if (cell->fruit() && cell->fruit()->blockerWaves())
        side.open = false;
}

} // namespace game
