#include "tools/server/Handlers.h"

#include <sstream>

namespace backend {
namespace {

Value offersFor(const Value& record, const Settings& settings) {
    const Value offers = settings.offers.copy();
    for (Value offer : offers.items()) {
        offer.set("accepted", record["accepted"].has(offer["id"].toText()));
        for (Value step : offer["steps"].items())
            step.set("state", record["steps"][step["id"].toText()].orElse("open"));
    }
    return offers;
}

void accept(const Value& record, const Settings& settings, const std::string& id) {
    for (const Value& offer : settings.offers.items())
        if (offer["id"].toText() == id)
            return void(record["accepted"].set(id, settings.now()));
    throw Refusal(Status::NOT_FOUND, "There is no such offer");
}

bool isAcceptedStep(const Value& record, const Settings& settings, const std::string& id) {
    for (const Value& offer : settings.offers.items())
        for (const Value& step : offer["steps"].items())
            if (step["id"].toText() == id)
                return record["accepted"].has(offer["id"].toText());
    return false;
}

void complete(const Value& record, const Settings& settings, const Value& form) {
    const std::string state = required(form, "state");
    if (state != "done" && state != "paid")
        throw Refusal(Status::MALFORMED, "There is no such state");
    std::istringstream ids(required(form, "steps"));
    for (std::string id; std::getline(ids, id, ',');)
        if (isAcceptedStep(record, settings, id) && record["steps"][id] != "paid")
            record["steps"].set(id, state);
}

} // namespace

Reply serveOffers(const Visit& visit) {
    const auto asks = [&](std::string request) { return visit.rest == request.append(OFFER_APP_ID); };
    const Value form = visit.request.form();
    const std::string user = required(form, "user_id");
    Value record = visit.shelf.record("offers", user);
    if (asks("get/"))
        return Reply::json(Value::object({{"offers", offersFor(record, visit.settings)}}));

    for (const char* field : {"accepted", "steps"})
        record.set(field, record[field].orElse(Value::object()));
    if (asks("accept/"))
        accept(record, visit.settings, required(form, "offer_id"));
    else if (asks("mob/complete/"))
        complete(record, visit.settings, form);
    else
        throw Refusal(Status::NOT_FOUND, "There is no such request");
    visit.shelf.keep("offers", user, record);
    return Reply::json(Value::object({{"status", "ok"}}));
}

Reply serveBanner(const Visit& visit) {
    if (visit.rest != "get/")
        throw Refusal(Status::NOT_FOUND, "There is no such request");
    return Reply::json(Value::object({{"banner", visit.settings.banner.orElse(nullptr)}}));
}

void offerFirstPurchase(const Settings& settings, const Value& sent, const Value& kept, Value reply) {
    const auto hasPaid = [](const Value& save) { return save["user"]["is_paid"].toInt() != 0; };
    const double registered = kept["user"]["register_time_sec"].orElse(sent["user"]["register_time_sec"]).toNumber();
    const int day = Value((double(settings.now()) - registered) / DAY_SECONDS).toInt();
    const bool isDue = settings.firstPurchaseDays.empty() || settings.firstPurchaseDays.contains(day);
    if (settings.firstPurchasePack.isObject() && isDue && !hasPaid(sent) && !hasPaid(kept))
        reply.set("bonus_coins_pack", settings.firstPurchasePack);
}

} // namespace backend
