#include "tools/server/Handlers.h"
#include "tools/server/Saves.h"

#include <map>

namespace backend {
namespace {

/// Each local network has a save of its own, and shows in the identifiers that it sends.
std::string ownerOf(const Value& form) {
    for (const std::string id : {"gs_uid", "advertising_id"})
        if (form[id].truthy())
            return id + "=" + form[id].toText();
    return "kelto_id=" + required(form, "kelto_id");
}

/// As with letters, a gift has a number, and is repeated until the save has noted that.
void tellGifts(const std::vector<int>& gifts, const Value& save, Value reply) {
    Value owed = Value::list();
    int coins = 0;
    for (int receipt = save["mail_receipt"].toInt() + 1; receipt <= std::ssize(gifts); ++receipt) {
        coins += gifts[receipt - 1];
        owed.push(Value::object({{"type", "coins"}, {"count", gifts[receipt - 1]}, {"receipt", receipt}}));
    }
    if (coins > 0) {
        reply.set("modify_info", Value::object({{"coins", coins}}));
        reply.set("save", reply["save"].orElse(Value::object()).set("mail_rewards", owed));
    }
}

Value update(const Visit& visit, const Value& form) {
    const std::string owner = ownerOf(form);
    const Value save = objectIn(required(form, "save"), "The save");
    checkSave(save);
    Value record = visit.shelf.record("saves", owner);
    // The game merges this like a reply of the game server, so it also carries what is no part of a save.
    const Value told = takeSave(record, save).orElse(Value::object()).copy();
    tellPurchases(record, save, told);
    visit.shelf.keep("saves", owner, record.set("owner", owner));
    offerFirstPurchase(visit.settings, save, record["save"], told);
    const Value reply = told.empty() ? Value::object() : Value::object({{"save", told}});
    tellGifts(visit.settings.gifts, save, reply);
    return reply;
}

using Method = Value (*)(const Visit&, const Value& form);

const std::map<std::string, Method> METHODS = {
    {"get_timestamp", [](const Visit&, const Value&) { return Value::object(); }},
    {"update", update},
    {"get_country",
     [](const Visit& visit, const Value&) {
         return Value::object({{"country", visit.settings.country}});
     }},
    {"get_actions_boosters",
     [](const Visit& visit, const Value&) {
         return Value::object({{"actions", visit.settings.boosterActions}});
     }},
    {"get_actions_coins",
     [](const Visit& visit, const Value&) {
         return Value::object({{"actions", visit.settings.coinActions}});
     }},
};

} // namespace

Reply serveSaveBackend(const Visit& visit) {
    const Value form = visit.request.form();
    const auto method = METHODS.find(required(form, "method"));
    if (method == METHODS.end())
        throw Refusal(Status::MALFORMED, "There is no such method");
    Value reply =
        visit.settings.demandsUpdate ? Value::object({{"error", "invalid_game_version"}}) : method->second(visit, form);
    return Reply::json(reply.set("timestamp", visit.settings.now()));
}

} // namespace backend
