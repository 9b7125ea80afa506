#include "match3/search/FillSuggest.h"

#include "core/log/Log.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/search/FallSuggest.h"
#include "match3/search/FieldMath.h"

namespace game {
namespace {

/// The heir takes over the whole path of the other. Without an heir the path is dropped.
void handOverPath(FallPlan& plan, const Fruit* gone, Fruit* heir) {
    for (std::vector<FruitFallStep>& step : plan) {
        for (FruitFallStep& move : step)
            if (move.fruit == gone)
                move.fruit = heir;
        std::erase_if(step, [](const FruitFallStep& move) { return !move.fruit; });
    }
    std::erase_if(plan, [](const auto& step) { return step.empty(); });
    if (plan.empty())
        plan.emplace_back();
}

} // namespace

void FillSuggest::fill() {
    _pendingStamps = 0;
    for (int attempt = 1; attempt <= MAX_TRY; ++attempt) {
        Log::add("[FruitGame]", concat("Try fill empty cells: ", attempt));
        if (tryFillEmptyCells())
            return;
    }
}

bool FillSuggest::tryFillEmptyCells() {
    for (Slot slot : ALL_SLOTS)
        if (isFillable(slot) && _field.level().spawns[slot] != SPAWN_BLOCKER)
            addFruit(slot);
    return brokeCombinations();
}

bool FillSuggest::isFillable(Slot slot) const {
    const Cell* cell = _field.getCellAt(slot);
    return cell && _field.isEmptyCell(slot) && cell->canContainFruit() && !cell->isStorage();
}

Fruit* FillSuggest::addFruit(Slot slot) {
    const Cell& cell = *_field.getCellAt(slot);
    Ref<Fruit> fruit = cell.spawn() ? cell.spawn()->getElement(_field, cell.isChained(), slot) : nullptr;
    if (!fruit && _pendingStamps > 0) {
        fruit = FruitFactory::randomStampFruit(_field);
        --_pendingStamps;
    } else if (!fruit) {
        fruit = FruitFactory::randomFruit(_field, cell.spawn() && cell.isChained());
    }
    return _field.addStampFruit(fruit, slot) ? fruit.get() : nullptr;
}

/// True when there is nothing to try again for: no match is ready, or one is all the author's own work.
bool FillSuggest::brokeCombinations() {
    _removed = {};
    const std::vector<Combination> matches = FieldMath::getAllCombinations(_field);
    for (const Combination& match : matches) {
        bool broken = false;
        for (Slot slot : match.cellsCoordinates) {
            Fruit* fruit = _field.getFruitAt(slot);
            if (fruit->poseByEditor)
                continue;
            if (fruit->isStamp()) {
                ++_pendingStamps;
                _field.generator().decStampCount();
            }
            _removed.set(slot, fruit);
            _field.delFruit(fruit);
            broken = true;
        }
        if (!broken)
            return true;
    }
    return matches.empty();
}

bool FillSuggest::needPreFall() const {
    return _field.level().spawns.holds(SPAWN_BLOCKER) || !_field.getCellsByType(CELL_DROP_DOWN).empty();
}

/// What the last try removed is replaced too, unchecked: a match that stays is better than a gap in the plan.
FallPlan FillSuggest::calcPreFall() {
    BoardGrid::Layout before = _field.forceCloneFruits();
    FallPlan plan = FallSuggest::calc(_field);
    _pendingStamps = 0;
    bool settled = false;
    for (int attempt = 1; attempt <= MAX_TRY_PREFALL && !settled; ++attempt) {
        settled = brokeCombinations();
        replaceRemoved(plan, before);
    }
    placePictures(plan, before);
    return plan;
}

void FillSuggest::replaceRemoved(FallPlan& plan, BoardGrid::Layout& before) {
    for (Slot slot : ALL_SLOTS) {
        const Fruit* gone = _removed[slot];
        if (!gone)
            continue;
        Fruit* heir = addFruit(slot);
        handOverPath(plan, gone, heir);
        for (Slot start : ALL_SLOTS)
            if (before[start] == gone)
                before.set(start, heir);
    }
}

/// The player first sees the board as it is before the fall.
void FillSuggest::placePictures(const FallPlan& plan, const BoardGrid::Layout& before) {
    for (const std::vector<FruitFallStep>& step : plan) {
        for (const FruitFallStep& move : step) {
            if (move.created) {
                move.fruit->setPosition((move.from + NEAR_TOP).corner());
                move.fruit->setVisible(false);
            }
        }
    }
    for (Slot slot : ALL_SLOTS)
        if (before[slot])
            before[slot]->setPosition(slot.corner());
}

} // namespace game
