/*
 * Queues a whole sweep in one go: start() lays out two sides for each line, then walks outward
 * ring by ring, adding the hits of a ring and one pause for it. Each side remembers whether it is
 * still open and how far it got, and these distances then set how far its whirlwind flies. The
 * task finishes right after queuing; the hits and pauses run later as tasks of their own.
 */
#include "match3/specials/supers/yellow/TaskYellowRows.h"

#include "core/log/Log.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/Flourish.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"

#include <algorithm>

namespace game {

namespace {

/// All hits of a sweep come before the first of its pauses.
constexpr int REMOVAL_PRIORITY_STEP = 5;

/// It keeps just ahead of the hits, which take a frame each.
void sendWhirlwind(Slot middle, Direction way, int firstDistance, int lastDistance) {
    constexpr double SECONDS_PER_CELL = 0.085, VANISH_TIME = 0.15;
    const Point step = Point{1.0 * way.x, 1.0 * way.y} * CELL_WIDTH;
    // A sweep from distance 0 starts its wind on the middle cell; one from distance 2 starts it at
    // distance 1, next to its first hit.
    Flourish* wind = Flourish::show("Whirlwind", middle.center() + step * std::max(0, firstDistance - 1));
    if (!wind)
        return;
    const Point end = middle.center() + step * lastDistance;
    // From distance 2 to 4 there are three cells, so the flight takes 3 * 0.085 = 0.255 seconds
    // before the wind shrinks.
    const double seconds = SECONDS_PER_CELL * (lastDistance - firstDistance + 1);
    tween(wind, seconds)->to("x", end.x)->to("y", end.y)->owner(wind);
    tween(wind, VANISH_TIME)->to("scale", 0)->delay(seconds)->onDone([wind] { wind->dispose(); })->owner(wind);
}

} // namespace

/// Half a line.
struct TaskYellowRows::Side {
    Slot middle;
    Direction way;
    bool open;       ///< until a door or a jewel ends it
    int reached = 0; ///< the distance of its last hit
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

    // The loop goes on while either end is on the board: with two cells on one side of the super
    // and six on the other, it runs to distance 6.
    const auto onBoard = [&](int distance) { return _pos + lines.along * distance || _pos + lines.along * -distance; };
    for (int distance = lines.firstDistance; onBoard(distance); ++distance) {
        for (Side& side : sides)
            if (distance > 0 || side.way == lines.along) // the middle belongs to the first side
                hit(side, distance);
        taskManager()->addTask(make<TaskDelay>(ANIMATION_DELAY), priority() + 1);
    }
    // A side that hit nothing beyond the middle gets no wind.
    for (const Side& side : sides)
        if (side.reached > 0)
            sendWhirlwind(side.middle, side.way, lines.firstDistance, side.reached);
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
    // A place without a cell is skipped but leaves the side open, so the sweep can go on behind a
    // gap.
    if (!cell || !side.open)
        return;
    side.open = field()->reaches(side.middle, slot);
    if (!side.open)
        return;
    side.reached = distance;
    taskManager()->addTask(make<TaskRemoveOne>(cell, Shape::None, _initiatorType), priority() + REMOVAL_PRIORITY_STEP);
    // The blocking fruit is still hit itself; only the cells behind it are spared.
    if (cell->fruit() && cell->fruit()->blockerWaves())
        side.open = false;
}

} // namespace game
