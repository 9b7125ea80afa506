#include "showroom/Market.h"

#include "device/VideoOfferManager.h"
#include "engine/formats/Json.h"
#include "engine/services/Services.h"
#include "engine/time/Run.h"
#include "player/PlayerHost.h"
#include "player/actions/ActionsBoosters.h"
#include "player/actions/ActionsCoins.h"
#include "player/catalog/SeedPacksList.h"
#include "server/Connection.h"
#include "showroom/Company.h"

namespace game::Showroom {

void priceCoinPacks() {
    Value products = Value::list();
    for (const CoinPack* pack : SeedPacksList::getList())
        products.push(Value::object({{"id", Connection::PREFIX_ORDER_COINS_PACK + pack->id},
                                     {"price", Value(pack->price).toText()},
                                     {"currency", "USD"}}));
    services().script(Value::object({{"billing.details", Value::list({Value::object({{"ok", products}})})}}));
}

void offerVideo() {
    services().script(parseJson(R"({"video.available": [{"ok": true}], "video.show": [{"after": 1000, "ok": true}]})"));
    VideoOfferManager::registerProvider({VideoProvider::VUNGLE});
}

void startSales(std::string_view onBoosters, std::string_view onCoins) {
    playerHost().callMobileServer = [boosters = parseJson(onBoosters), coins = parseJson(onCoins)](auto& method) {
        const Deferred<Value> reply;
        reply.resolve(Value::object({{"actions", method == "get_actions_coins" ? coins : boosters}}));
        return reply.promise();
    };
    setOnline();
    stepFrames(3);
    ActionsCoins::init();
    ActionsBoosters::init();
    stepFrames(3);
}

} // namespace game::Showroom
