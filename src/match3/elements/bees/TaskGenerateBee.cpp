#include "match3/elements/bees/TaskGenerateBee.h"

#include "core/util/Utils.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/LateTasks.h"
#include "match3/elements/bees/Beehive.h"
#include "match3/play/PlayedLevel.h"

namespace game {

namespace {

/// From its upper cell.
constexpr std::array<GridPoint, 10> AROUND_HIVE = {
    {{-1, -1}, {0, -1}, {1, -1}, {-1, 0}, {1, 0}, {-1, 1}, {1, 1}, {-1, 2}, {0, 2}, {1, 2}}};

} // namespace

void TaskGenerateBee::start() {
    Task::start();
    for (Fruit* fruit : field()->getFruitsByType(BEE_HIVE)) {
        Beehive& hive = static_cast<Beehive&>(*fruit);
        hive.decPeriod();
        if (hive.canGenerateBee())
            release(hive);
    }
    if (_releases.empty())
        finish();
}

void TaskGenerateBee::stop() {
    Task::stop();
    for (const Ref<BeehiveGenerateBee>& release : std::exchange(_releases, {}))
        release->destroy();
}

void TaskGenerateBee::release(Beehive& hive) {
    const Slot target = chooseTarget(hive);
    if (!target)
        return hive.playKnock();
    const auto onLanded = [this] {
        if (++_landed == _releases.size())
            finish();
    };
    _releases.push_back(make<BeehiveGenerateBee>(hive, target));
    _releases.back()->startAnimation(OnComplete(onLanded, this));
}

/// A bee stays on its hive's side of closed doors.
Slot TaskGenerateBee::chooseTarget(const Beehive& hive) const {
    auto offsets = AROUND_HIVE;
    Utils::shuffleArray(offsets);
    for (const GridPoint offset : offsets) {
        const Slot slot = hive.slot() + offset;
        if (canLandOn(slot) && field()->getDoorColor(slot) == field()->getDoorColor(hive.slot()))
            return slot;
    }
    return {};
}

bool TaskGenerateBee::canLandOn(Slot slot) const {
    const auto aimsThere = [slot](const BeehiveGenerateBee* release) { return release->target() == slot; };
    if (!field()->canChangeElement(field()->getCellAt(slot)) ||
        std::any_of(_releases.begin(), _releases.end(), aimsThere))
        return false;
    const Fruit& fruit = *field()->getFruitAt(slot);
    return fruit.gradation() == 0 && !fruit.isFrog() && fruit.rank() != BUTTERFLY && !isTypeChest(fruit.fruitType()) &&
           !game()->lateTasks()->isIn(&fruit);
}

} // namespace game
