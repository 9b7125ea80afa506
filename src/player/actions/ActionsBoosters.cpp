#include "player/actions/ActionsBoosters.h"

#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "engine/base/RunState.h"
#include "player/User.h"
#include "player/actions/TimedActions.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "player/saves/Saves.h"
#include "state/NetworkEvent.h"

namespace game {
namespace {

constexpr double NEWCOMER_DAYS = 7;

/// How often the player has bought at the price of each sale: a list of {name, count} in the save. Read anew each time,
/// because a login or another device may have brought another save.
Value purchaseCounters() {
    const Value stored = Saves::load("", false)["mobile_actions"]["actions_boosters"];
    return stored.isList() ? stored : Value::list();
}

/// Undefined before the first purchase.
Value counterOf(const Value& counters, const std::string& sale) {
    for (const Value& counter : counters.items())
        if (counter["name"].toText() == sale)
            return counter;
    return {};
}

BoosterAction read(const Value& entry) {
    return {entry["id"].toInt(), entry["name"].toText(), entry["sale"].toInt(), entry["available_count"].toInt(),
            entry["timeleft"].toNumber()};
}

/// Of the two subscriptions a newcomer is offered the short one, all others the long one, and a subscriber neither.
bool suitsThePlayer(const Booster& booster) {
    if (booster.id() != Booster::VIP && booster.id() != Booster::VIP_3_DAYS)
        return booster.unlocked();
    const int offered = player().dayAfterRegister() < NEWCOMER_DAYS ? Booster::VIP_3_DAYS : Booster::VIP;
    return booster.id() == offered && !UserBoosters::getVIP();
}

class BoosterActions : public TimedActions {
public:
    BoosterActions() : TimedActions("get_actions_boosters") {}

    void start() {
        // Another network's player has bought other things, also when the list cannot be loaded now.
        if (!entries().empty())
            changed();
        load();
    }

    void changed() override {
        _isStale = true;
        TimedActions::changed();
    }

    const std::vector<Value>& visible() {
        // Up to date from the beginning: each booster that is told of its action asks for this list.
        if (std::exchange(_isStale, false))
            chooseVisible();
        return _visible;
    }

private:
    void chooseVisible() {
        _visible.clear();
        for (const Value& entry : entries()) {
            const BoosterAction action = read(entry);
            if (action.name.empty()) {
                Log::e("[ActionsBoosters]", "An action has no name:", entry);
                return;
            }
            Booster* booster = ShopListItems::getBoosterById(action.id);
            const bool isBoughtUp = ActionsBoosters::buyCount(action.name) >= action.available_count;
            if (isBoughtUp || !booster || !suitsThePlayer(*booster))
                continue;
            _visible.push_back(entry);
            booster->setAction();
        }
    }

    std::vector<Value> _visible;
    bool _isStale = true;
};

BoosterActions& boosterActions() {
    return runState<BoosterActions>();
}

} // namespace

Dispatcher& ActionsBoosters::dispatcher() {
    return boosterActions();
}

void ActionsBoosters::init() {
    EventManager::add(GameEvent::USER_LEVEL_UPDATE, &boosterActions(), &BoosterActions::changed);
    UserBoosters::inst().on(UserBoosters::CHANGE, &boosterActions(), &BoosterActions::changed);
    EventManager::add(NetworkEvent::AUTH_OK, &boosterActions(), &BoosterActions::start);
    boosterActions().start();
}

std::vector<BoosterAction> ActionsBoosters::actions() {
    std::vector<BoosterAction> actions;
    for (const Value& entry : boosterActions().visible())
        actions.push_back(read(entry));
    return actions;
}

std::optional<BoosterAction> ActionsBoosters::getAction(int boosterId) {
    for (const BoosterAction& action : actions())
        if (action.id == boosterId)
            return action;
    return std::nullopt;
}

void ActionsBoosters::buyBooster(int boosterId) {
    Booster* item = ShopListItems::getBoosterById(boosterId);
    if (!item || item->actionLimitBuy() == 0)
        return;
    item->setBuyCount(item->buyCount() + 1);
    if (!item->isSale())
        boosterActions().changed();
}

int ActionsBoosters::buyCount(const std::string& sale, int otherwise) {
    return counterOf(purchaseCounters(), sale)["count"].orElse(otherwise).toInt();
}

void ActionsBoosters::setBuyCount(const std::string& sale, int count) {
    Value counters = purchaseCounters();
    if (counterOf(counters, sale).isUndefined())
        counters.push(Value::object({{"name", sale}}));
    counterOf(counters, sale).set("count", count);
    Saves::save(Value::object({{"mobile_actions", Value::object({{"actions_boosters", counters}})}}));
}

void ActionsBoosters::recount() {
    boosterActions().changed();
}

} // namespace game
