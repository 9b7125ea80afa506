#include "match3/screen/GoalSlots.h"

#include "core/log/Log.h"
#include "core/util/Printable.h"
#include "rules/FruitList.h"

#include <algorithm>

namespace game {

GoalSlots::Goal* GoalSlots::show(int type, Shape shape, int count, int need) {
    if (need == 0)
        return nullptr;
    Goal* goal = find(type, shape);
    if (!goal && shape != Shape::None) {
        goal = &*_goals.insert(_goals.begin() + combinationCount(), Goal{type, shape});
    } else if (!goal && _types.size() < MAX_INGRID_COUNT) {
        _types.push_back(type);
        goal = &_goals.emplace_back(Goal{type});
    } else if (!goal) {
        Log::e(concat("ScreenGame.addVictory add fruitType: ", type, ". _fruitTypeList is MAX!"));
        return nullptr;
    }
    goal->count = count;
    goal->need = need;
    return goal;
}

GoalSlots::Goal* GoalSlots::find(int type, Shape shape) {
    const auto goal = std::find_if(_goals.begin(), _goals.end(),
                                   [=](const Goal& each) { return each.type == type && each.shape == shape; });
    return goal == _goals.end() ? nullptr : &*goal;
}

void GoalSlots::clearMarks() {
    for (Goal& goal : _goals)
        goal.met = false;
}

int GoalSlots::getContainerIndex(int type, int gradation) const {
    const auto indexOf = [this](int wanted) { return std::find(_types.begin(), _types.end(), wanted); };
    auto slot = indexOf(gradation > 0 ? (gradation + 1) * RANK_GRADATION1 + type : type);
    if (slot == _types.end() && (isFruitTypeBomb(type) || isFruitTypeFrog(type)))
        slot = indexOf(rankFromType(type));
    if (slot == _types.end() && gradation > 0)
        slot = indexOf(withoutTime(type));
    else if (slot == _types.end())
        slot = std::find_if(_types.begin(), _types.end(),
                            [type](int goal) { return colorFromType(goal) == colorFromType(type); });
    return slot == _types.end() ? -1 : static_cast<int>(slot - _types.begin());
}

} // namespace game
