#include "match3/search/FallSuggest.h"

#include "match3/search/FallPlanner.h"

namespace game::FallSuggest {

FallPlan calc(FruitField& field) {
    FallPlanner planner(field);
    FallPlan plan;
    do
        plan.push_back(planner.planStep());
    while (!plan.back().empty());
    if (plan.size() > 1)
        plan.pop_back();
    return plan;
}

} // namespace game::FallSuggest
