#include "match3/elements/bees/TaskBeeMove.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/util/Utils.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/TaskShuffle.h"
#include "match3/elements/bees/Bee.h"
#include "match3/elements/bees/Honeycomb.h"
#include "match3/play/TaskManager.h"
#include "match3/search/Suggest.h"

namespace game {

namespace {

constexpr double FLIGHT_TIME = 0.5;

Slot chooseTarget(const Bee& bee) {
    std::array<Direction, 4> ways = NEAR_ORTHOGONAL;
    Utils::shuffleArray(ways);
    for (const Direction way : ways)
        if (bee.isAvaliableForAction(bee.slot() + way))
            return bee.slot() + way;
    return {};
}

} // namespace

void TaskBeeMove::start() {
    Task::start();
    for (Fruit* fruit : field()->getFruitsByType(BEE)) {
        Bee& bee = static_cast<Bee&>(*fruit);
        tryMove(bee);
        bee.clearDamageCash();
    }
    if (_flights.empty())
        return finish();

    SoundManager::playSound(MSound::BEE_MOVE);
    tween(nullptr, FLIGHT_TIME, "easeOut")
        ->to([] { return 0.0; }, [this](double progress) { placeBees(progress); }, 1)
        ->onDone([this] { finish(); })
        ->owner(this);
}

void TaskBeeMove::tryMove(Bee& bee) {
    const Slot from = bee.slot();
    const Slot to = bee.parent() ? chooseTarget(bee) : Slot();
    if (!to)
        return;
    field()->delFruit(field()->getFruitAt(to));
    field()->forceMove(from, to);
    field()->addFruit(make<Honeycomb>(), from);
    bee.parent()->add(&bee);
    _flights.push_back({&bee, bee.position(), to.corner()});
}

void TaskBeeMove::placeBees(double progress) const {
    for (const Flight& flight : _flights)
        flight.bee->setPosition(flight.from + (flight.to - flight.from) * progress);
}

void TaskBeeMove::finish() {
    if (!_flights.empty() && Suggest::searchPotentialComboFruits(*field()).empty())
        taskManager()->addTask(make<TaskShuffle>(), priority() + 1);
    Task::finish();
}

} // namespace game
