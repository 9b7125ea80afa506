#include "social/networks/rest/RestNetwork.h"

#include "core/log/Log.h"
#include "core/net/Reason.h"
#include "core/util/Texts.h"
#include "social/OxaSocApi.h"
#include "social/networks/RequestSignature.h"

namespace game {
namespace {

constexpr size_t MOST_FRIENDS = 50;

NetworkIds idsIn(const Value& list) {
    NetworkIds ids;
    for (const Value& id : list.items())
        ids.push_back(id.toText());
    return ids;
}

/// Undefined for a reply that reports none.
Value errorIn(const Value& reply) {
    return reply["error"].orElse(reply["error_code"]);
}

} // namespace

void RestNetwork::ask(const std::string& method, const Value& parameters, std::function<void(const Value&)> onReply) {
    const RestQueue::OnReply answer(std::move(onReply), this);
    _api(method, parameters, answer,
         {[answer](const Value& body) {
              answer(Value::object({{"error", errorIn(body)}}));
          },
          this});
}

void RestNetwork::logUnlessList(const char* step, const Value& reply) const {
    // The code alone: the words of an error may quote the signed text.
    if (const Value error = errorIn(reply); !reply.isList())
        Log::w(concat(_logChannel, step, " - error"), error["error_code"].orElse(error).toInt());
}

void RestNetwork::getAppFriends(OnProfiles callback) {
    ask("friends.getAppUsers", {}, [this, callback](const Value& reply) {
        const Value ids = appUsersIn(reply);
        logUnlessList("::getAppFriends", ids.orElse(reply));
        getProfiles(idsIn(ids), callback);
    });
}

void RestNetwork::getAllFriends(OnProfiles callback) {
    ask("friends.get", {}, [this, callback](const Value& reply) {
        logUnlessList("::getAllFriends", reply);
        NetworkIds ids = idsIn(reply);
        ids.resize(std::min(ids.size(), MOST_FRIENDS));
        getProfiles(ids, callback);
    });
}

void RestNetwork::getProfiles(const NetworkIds& ids, OnProfiles callback) {
    if (ids.empty())
        return callback({});
    ask("users.getInfo", profileQuery().set("uids", join(ids, ",")), [this, callback](const Value& reply) {
        logUnlessList("::getProfiles", reply);
        Profiles profiles;
        for (const Value& person : reply.items()) {
            SocApiUser& profile = *profiles.emplace_back(make<SocApiUser>());
            profile.network_id = person["uid"].toText();
            profile.first_name = person["first_name"].toText();
            profile.last_name = person["last_name"].toText();
            profile.bdate = person["birthday"].toText();
            readLooks(person, profile);
        }
        callback(profiles);
    });
}

RestQueue::OnReply RestNetwork::messageAnswer(const NetworkIds& ids, const RequestCallbacks& callbacks) {
    // No owner: a message that went out must be reported, whichever network is the current one by then.
    const auto onReply = [ids, callbacks](const Value& reply) {
        if (errorIn(reply).isNone())
            callbacks.onOk({ids.front()}, reply["id"].toText());
        else
            callbacks.onFail(ids, Reason::IO_ERROR);
    };
    return {onReply, nullptr};
}

void RestNetwork::sigIt(Value params) const {
    params.set("sig", RequestSignature::of(params, OxaSocApi::auth_key()));
}

void RestNetwork::showPaymentOrOrderBox(int, int, const std::string&, const std::string&, OnText, OnText) {
    Log::e(_logChannel, "Error Method Unsupported");
}

} // namespace game
