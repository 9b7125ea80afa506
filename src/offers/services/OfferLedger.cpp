#include "offers/services/OfferLedger.h"

#include "state/SharedManager.h"

namespace game {
namespace {

/// By id: the step while it is owed, then PAID.
constexpr const char* STEPS = "steps";
constexpr const char* PAID = "paid";

} // namespace

StepsVO::State OfferLedger::stateOf(const std::string& stepId) const {
    const Value entry = SharedManager::getSetting(_store, STEPS)[stepId];
    return entry.isNone() ? StepsVO::State::Open : entry.isObject() ? StepsVO::State::Done : StepsVO::State::Paid;
}

std::vector<StepsVO> OfferLedger::owed() const {
    std::vector<StepsVO> steps;
    for (const auto& [id, entry] : SharedManager::getSetting(_store, STEPS).entries())
        if (entry.isObject())
            steps.emplace_back(entry);
    return steps;
}

void OfferLedger::note(const StepsVO& step, StepsVO::State state) {
    if (state <= stateOf(step.id))
        return;
    Value steps = SharedManager::getSetting(_store, STEPS).orElse(Value::object());
    SharedManager::setSetting(_store, STEPS, steps.set(step.id, state == StepsVO::State::Paid ? PAID : step.sent));
}

} // namespace game
