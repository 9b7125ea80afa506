#include "player/actions/ActionsCoins.h"

#include "core/events/EventManager.h"
#include "engine/base/RunState.h"
#include "player/actions/TimedActions.h"
#include "player/catalog/SeedPacksList.h"
#include "state/NetworkEvent.h"

#include <algorithm>

namespace game {
namespace {

struct CoinActions : TimedActions {
    CoinActions() : TimedActions("get_actions_coins") {}

    void start() { load(); }
};

CoinActions& coinActions() {
    return runState<CoinActions>();
}

} // namespace

Value CoinAction::toValue() const {
    return Value::object({{"id", id}, {"bonus", bonus}, {"booster", booster}, {"sale", sale}});
}

Dispatcher& ActionsCoins::dispatcher() {
    return coinActions();
}

void ActionsCoins::init() {
    EventManager::add(NetworkEvent::AUTH_OK, &coinActions(), &CoinActions::start);
    coinActions().start();
}

std::optional<CoinAction> ActionsCoins::getAction(const Value& packId) {
    std::optional<CoinAction> last;
    for (const Value& action : coinActions().entries())
        if (action["id"].looseEquals(packId))
            last = CoinAction{action["id"].toText(), action["bonus"].toInt(), action["booster"].toInt(),
                              action["sale"].toInt(), action["timeleft"].toNumber()};
    return last;
}

bool ActionsCoins::isActions(std::string_view mode) {
    return std::ranges::any_of(coinActions().entries(), [&](const Value& action) {
        const CoinPack* pack = SeedPacksList::getSeedPackById(action["id"]);
        return action["bonus"].toInt() != 0 && pack && pack->mode == mode;
    });
}

} // namespace game
