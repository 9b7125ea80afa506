#include "match3/elements/platforms/TaskCellsFly.h"

#include "core/log/Log.h"
#include "core/sound/SoundManager.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FlyingCell.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

#include <algorithm>

namespace game {

TaskCellsFly::TaskCellsFly() = default;

TaskCellsFly::~TaskCellsFly() = default;

void TaskCellsFly::start() {
    Task::start();
    _wasFly = false;
    if (game()->wasSwap) {
        ++_gameStep;
        collectPlatforms();
    }
    anyMoving() ? startFly() : finish();
}

void TaskCellsFly::stop() {
    Task::stop();
    if (_flight)
        std::exchange(_flight, nullptr)->stop();
    _platforms.clear();
}

void TaskCellsFly::finish() {
    if (std::exchange(_wasFly, false)) {
        field()->rebaseWhiteCells();
        if (field()->hasDoors())
            field()->initCloseArea();
        taskManager()->addUrgentTask(make<TaskFall>(), priority() + 10);
    }
    Task::finish();
}

/// A follower may have a route of its own. It comes after the lead cells, so that its group has the first claim on it.
void TaskCellsFly::collectPlatforms() {
    const std::vector<Cell*> cells = field()->getCellsByType(CELL_FLYING);
    setPermanent(!cells.empty());
    for (const bool followers : {false, true}) {
        for (Cell* cell : cells) {
            auto& lead = static_cast<FlyingCell&>(*cell);
            if (lead.isSlave() == followers && !lead.path().empty())
                _platforms.emplace_back(lead, _gameStep % lead.period() == 0);
        }
    }
}

bool TaskCellsFly::anyMoving() const {
    return std::any_of(_platforms.begin(), _platforms.end(), [](const Platforma& p) { return p.isMoving(); });
}

void TaskCellsFly::startFly() {
    reserveSlots();
    // A blocked one gives up the rest of this turn, and tries the same target next time.
    std::erase_if(_platforms, [](const Platforma& platform) { return !platform.isReserved(); });
    if (_platforms.empty()) {
        Log::i("FlyingCell movement is blocked");
        return finish();
    }
    _wasFly = true;
    const auto show = [this](double progress) {
        for (const Platforma& platform : _platforms)
            platform.show(progress);
    };
    _flight = tween(nullptr, CELL_MOVE_TIME);
    _flight->to([] { return 0.0; }, show, 1)->onDone([this] { endFly(); })->owner(this);
}

/// Each reservation frees slots that a platform earlier in the list may have been waiting for.
void TaskCellsFly::reserveSlots() {
    Platforma::CollisionMap map;
    for (const Cell* cell : field()->getAllCells())
        map.set(cell->slot(), !cell->isWhiteCell());
    for (Platforma& platform : _platforms)
        platform.beginStep();
    for (bool changed = true; std::exchange(changed, false);)
        for (Platforma& platform : _platforms)
            changed |= mayReserve(platform) && platform.tryReserve(map);
}

/// No cell moves twice in a step, however the level has joined its platforms.
bool TaskCellsFly::mayReserve(const Platforma& platform) const {
    const auto hasMovedIt = [&](const Platforma& other) {
        return other.isReserved() && other.sharesCellWith(platform);
    };
    return platform.isMoving() && std::none_of(_platforms.begin(), _platforms.end(), hasMovedIt);
}

void TaskCellsFly::endFly() {
    bool thump = false;
    for (Platforma& platform : _platforms)
        thump |= platform.arrive(*field());
    if (thump) {
        SoundManager::playSound(MSound::THUMP_PLATFORMS);
        Log::i("Play THUMP_PLATFORMS");
    }
    anyMoving() ? startFly() : finish();
}

} // namespace game
