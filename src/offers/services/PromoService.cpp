#include "offers/services/PromoService.h"

#include "core/net/SimpleLoader.h"
#include "core/util/OptionallyCall.h"
#include "core/util/Printable.h"
#include "engine/formats/Json.h"
#include "player/saves/Accounts.h"
#include "state/ServerClock.h"
#include "state/SharedManager.h"

namespace game {
namespace {

constexpr double TIMEOUT_MS = 10'000;
constexpr int DAY_SECONDS = 24 * 3600;

std::int64_t today() {
    return ServerClock::getUnixTime() / DAY_SECONDS;
}

} // namespace

PromoService::PromoService(const char* name) : _name(name), _account(Accounts::current()) {}

bool PromoService::initialised() const {
    return _hasAnswered && _account == Accounts::current();
}

bool PromoService::canShowPromo() const {
    return initialised() && rules() && (rules()->limit == ShowRules::NO_LIMIT || showsToday() < rules()->limit);
}

void PromoService::incrementShoPromoCounter() {
    if (rules())
        SharedManager::setSetting(_store, counterField(),
                                  Value::object({{"day", today()}, {"count", showsToday() + 1}}));
}

void PromoService::registerEvent(std::string_view trigger) {
    const int times = ++_triggered[std::string(trigger)];
    if (!canShowPromo())
        return;
    if (const int every = rules()->triggers[trigger].toInt(); every > 0 && times % every == 0)
        optionallyCall(callbackFunction);
}

std::string PromoService::counterField() const {
    return concat(_name, "Shows");
}

int PromoService::showsToday() const {
    const Value shows = SharedManager::getSetting(_store, counterField());
    return shows["day"].toInt64() == today() ? shows["count"].toInt() : 0;
}

void PromoService::request(std::string address, std::string_view path, const Value& query, OnReply onReply) {
    if (!address.ends_with('/'))
        address += '/';
    const auto onFailed = [=, this, asked = std::string(path)](const std::string& reason) {
        log("warn", concat(asked, " failed: ", reason));
        optionallyCall(onReply, Value());
    };
    const auto onLoaded = [=](const std::string& body) {
        if (const std::optional<Value> reply = tryParseJson(body); reply && reply->isObject())
            optionallyCall(onReply, *reply);
        else
            onFailed("the reply is no object");
    };
    SimpleLoader::load(address.append(path), query, "get", TIMEOUT_MS).then(onLoaded, onFailed, this);
}

void PromoService::log(std::string_view level, const std::string& text) const {
    optionallyCall(callbackFunctionLog, _name, level, text);
}

} // namespace game
