/*
 * Counts swaps until a drop is due, then pairs the free doll cells with new dolls or old ones. Old
 * dolls hide first, and onReady() counts them down before place() puts all arrivals in and a fall
 * is queued. The arrivals list spans this wait; both onReady() and destroy() empty it as they take
 * their listeners off.
 */
#include "match3/elements/voodoo/TaskDropVoodoo.h"

#include "core/util/Utils.h"
#include "engine/base/Random.h"
#include "engine/formats/Numbers.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/elements/voodoo/Voodoo.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

namespace game {

namespace {

bool givesWayToDoll(const Fruit* fruit) {
    return fruit && isOneOf(fruit->rank(), RANK_NONE, RANK_L, RANK_T, RANK_4H, RANK_4V, RANK_TIME, SPIRIT,
                            RANK_GRADATION2, RANK_GRADATION3, RANK_STAMP);
}

/// In random order.
std::vector<Cell*> freeDollCells(const FruitField& field) {
    // The order matters because dolls can run out before the cells do.
    std::vector<Cell*> spawns = field.getCellsBySpawnType(SPAWN_VOODOO), free;
    while (const std::optional<Cell*> cell = Utils::arrayRandomPop(spawns))
        if (!field.isCloseDoorsArea((*cell)->slot()) && (*cell)->canSwap() && givesWayToDoll((*cell)->fruit()))
            free.push_back(*cell);
    return free;
}

/// Takes dolls off the list until one is not closed in. Rounding gives the first and the last half the chance of those
/// between them.
Voodoo* takeMovableDoll(std::vector<Fruit*>& dolls) {
    while (!dolls.empty()) {
        // With three dolls, random() * 2 gives 0 below 0.5, 1 from there to below 1.5, and 2
        // above, so the chances are 1/4, 1/2 and 1/4.
        const auto place = dolls.begin() + toInt32(roundHalfUp(random() * static_cast<double>(dolls.size() - 1)));
        Fruit* doll = *place;
        // A closed-in doll is dropped from the list too, so later cells do not try it again.
        dolls.erase(place);
        if (!doll->isInClosedArea())
            return static_cast<Voodoo*>(doll);
    }
    return nullptr;
}

} // namespace

TaskDropVoodoo::TaskDropVoodoo() = default;

TaskDropVoodoo::~TaskDropVoodoo() = default;

void TaskDropVoodoo::start() {
    Task::start();
    if (!game()->wasSwap)
        return finish();
    const int interval = field()->level().voodooParams.value_or(Quota{}).interval;
    // With an interval of 3, two swaps only count and the third drops. The increment stands first,
    // so it happens even when the board has no doll.
    if (++_steps < interval && !field()->getFruitsByType(VOODOO).empty())
        return finish();
    _steps = 0;
    drop();
}

void TaskDropVoodoo::drop() {
    std::vector<Fruit*> dolls = field()->getFruitsByType(VOODOO);
    // The extra one keeps a doll that ends hiding early from starting the placement while cells
    // are still being chosen. Two hiding dolls make it 3, and the call after the loop brings it to
    // 2; with none hiding, that call places at once.
    _counter = 1;
    for (Cell* cell : freeDollCells(*field())) {
        if (field()->generator().canAddVoodoo()) {
            _arrivals.push_back({FruitFactory::create(VOODOO).as<Voodoo>(), cell, true});
        } else if (Voodoo* doll = takeMovableDoll(dolls)) {
            _arrivals.push_back({doll, cell, false});
            hide(*doll);
        }
    }
    onReady();
}

void TaskDropVoodoo::hide(Voodoo& doll) {
    ++_counter;
    doll.on(Voodoo::HIDE_ANIM, this, &TaskDropVoodoo::onReady);
    doll.playHideAnim();
}

void TaskDropVoodoo::onReady() {
    if (--_counter > 0)
        return;
    for (const Arrival& arrival : std::exchange(_arrivals, {})) {
        arrival.doll->off(Voodoo::HIDE_ANIM, this, &TaskDropVoodoo::onReady);
        if (arrival.isNew || arrival.doll->slot()) // unless something took it while it was hiding
            place(arrival);
    }
    // Moved dolls leave their old cells empty, so pieces have to fall.
    taskManager()->addUrgentTask(make<TaskFall>());
    finish();
}

void TaskDropVoodoo::place(const Arrival& arrival) {
    // The doll must be out of its old cell, and the piece out of the new one, before the doll is
    // added there.
    field()->delFruit(arrival.doll, true);
    field()->delFruit(arrival.cell->fruit());
    field()->addFruit(arrival.doll, arrival.cell->slot());
    arrival.doll->playShowAnim();
}

void TaskDropVoodoo::destroy() {
    for (const Arrival& arrival : std::exchange(_arrivals, {})) {
        arrival.doll->off(Voodoo::HIDE_ANIM, this, &TaskDropVoodoo::onReady);
        // Old dolls are still on the board, while the new ones have not been added to it yet and
        // would be left over.
        if (arrival.isNew)
            arrival.doll->dispose();
    }
}

} // namespace game
