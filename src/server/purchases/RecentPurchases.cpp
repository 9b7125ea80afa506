#include "server/purchases/RecentPurchases.h"

#include "engine/base/RunState.h"
#include "engine/formats/Json.h"
#include "state/CurrentNetwork.h"

#include <span>

namespace game {
namespace {

struct Credited {
    std::vector<std::pair<std::string, Goods>> purchases; ///< of this run, each with its network
};

auto& purchases() {
    return runState<Credited>().purchases;
}

} // namespace

void RecentPurchases::note(const std::string& network, Goods goods) {
    purchases().emplace_back(network, std::move(goods));
}

RecentPurchases::RecentPurchases() : _network(CurrentNetwork::network()), _known(purchases().size()) {}

Value RecentPurchases::addedTo(const Value& reply) const {
    const Value result = reply.copy();
    for (const auto& [network, goods] : std::span(purchases()).subspan(_known))
        if (network == _network)
            goods.addTo(result);
    return result;
}

std::string RecentPurchases::addedTo(const std::string& json) const {
    const std::optional<Value> reply = purchases().size() > _known ? tryParseJson(json) : std::nullopt;
    return reply ? writeJson(addedTo(*reply)) : json;
}

} // namespace game
