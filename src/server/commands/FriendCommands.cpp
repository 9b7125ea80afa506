// Requests to friends and from them.
#include "analytics/Stat.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "core/text/LangManager.h"
#include "core/util/Texts.h"
#include "player/catalog/ShopListItems.h"
#include "player/saves/Accounts.h"
#include "server/Connection.h"
#include "server/path/CommandPath.h"
#include "social/OxaSocApi.h"
#include "social/friends/FriendsLock.h"
#include "social/friends/FriendsManager.h"
#include "social/networks/SocApiNetwork.h"
#include "social/posts/AssistantLangManager.h"
#include "social/posts/OpenGraphPost.h"

namespace game {
namespace {

using Ids = Connection::Ids;
using Kind = FriendRequest;

/// The network's dialog offers no more friends than this.
constexpr size_t MOST_RECIPIENTS = 50;

struct Wording {
    std::string tag;  ///< for the game server
    std::string text; ///< for the network's dialog
};

Wording addressedTo(const Ids& uids, const std::string& tag) {
    const SocApiUser* first = uids.empty() ? nullptr : FriendsManager::instance().getFriendById(uids.front());
    return {tag, LangManager::get(tag, first ? first->first_name : "NoName")};
}

Wording wordingOf(int kind, int value, const Ids& uids) {
    switch (kind) {
    case Kind::FRIEND_REQUEST_UNLOCK: return {"post_unlock"};
    case Kind::FRIEND_REQUEST_ASK: return {value == ShopListItems::LIFE ? "post_simple_ask_life" : "post_get_booster"};
    case Kind::FRIEND_REQUEST_SEND: return {value == ShopListItems::SEEDS ? "post_send_seeds" : "post_send_booster"};
    case Kind::FRIEND_REQUEST_SEND_GIFT: return {"post_send_gift"};
    case Kind::FRIEND_REQUEST_SEND_LIFE: return addressedTo(uids, "post_send_life");
    case Kind::FRIEND_REQUEST_LIFE:
        return addressedTo(uids, AssistantLangManager::getRandomTagFrom(AssistantLangManager::POST_ASK_TAGS));
    case Kind::FRIEND_HELP_JAMMED:
    case Kind::ROLL_BY_FRIEND:
    case Kind::FRIEND_REQUEST_INVITE:
    case Kind::FRIEND_PANEL_INVITE: {
        const std::string tag = AssistantLangManager::getRandomTagFrom(AssistantLangManager::POST_INVITE_TAGS);
        Log::i(CONNECTION_LOG, "Invite Tag", tag, kind);
        return {tag, LangManager::get(tag)};
    }
    default: return {};
    }
}

/// What follows when the player has sent a request.
struct SentRequest {
    void operator()(const Ids& reached, const std::string& socRequestID) const {
        // Whatever follows would be done in the name of whoever is there by now.
        if (!Accounts::isCurrent(account)) {
            Log::w(CONNECTION_LOG, "Sender Has Logged Out", kind);
            return onFail(uids);
        }
        try {
            onOk(reached);
        } catch (const std::exception& error) {
            Log::e(CONNECTION_LOG, "Error Perform Send Requests Callback", error);
        }
        if (kind == Kind::FRIEND_PANEL_INVITE || kind == Kind::FRIEND_HELP_JAMMED ||
            kind == Kind::FRIEND_REQUEST_INVITE)
            Stat::inviteSent(reached, socRequestID);
        else if (kind == Kind::FRIEND_REQUEST_SEND_GIFT)
            Stat::giftSent(reached, 0, "LIFE", 1);

        Log::i(CONNECTION_LOG, "Push Invited Users IDs To Server");
        CommandPath::sendAndMerge("request_friends", Value::object({{"uids", join(reached, ",")},
                                                                    {"message", tag},
                                                                    {"request_id", kind},
                                                                    {"value", value},
                                                                    {"soc_request_id", socRequestID}}));
        Log::i(CONNECTION_LOG, "Lock Invited Friends By Name Hash");
        CommandPath::sendAndMerge("addLock", Value::object({{"to_id", lockKeys()}, {"request_id", kind}}));
    }

    std::string lockKeys() const {
        Ids keys;
        for (size_t i = 0; i < std::min(uids.size(), MOST_RECIPIENTS); ++i)
            if (const SocApiUser* known = FriendsManager::instance().getFriendById(uids[i]))
                keys.push_back(known->hash());
        return join(keys, ",");
    }

    Ids uids; ///< as the caller gave them
    int kind;
    int value;
    std::string tag;
    Connection::OnIds onOk;
    Connection::OnIds onFail;
    std::string account = Accounts::current();
};

} // namespace

Ids Connection::sendRequestsToFriends(const Ids& uids, int kind, int value, OnIds onOk, OnIds onFail, OnIds onCancel,
                                      const std::string& from, Object* owner) {
    Log::i(CONNECTION_LOG, "SendRequestsToFriends : ", uids, kind, value, from);
    const Ref<SocApiNetwork> adapter = OxaSocApi::api();
    if (!adapter) {
        onFail(uids);
        return {};
    }
    const Wording wording = wordingOf(kind, value, uids);
    if (kind == FRIEND_REQUEST_LIFE)
        OxaSocApi::fbAction({.action = FBAction::ASK_A_LIFE});
    onOk = onOk.ownedBy(owner);
    onFail = onFail.ownedBy(owner);
    // A request that went out has no owner: the game server must hear of it, whoever still listens here.
    return adapter->sendRequest(wording.text, uids,
                                {.onOk = {SentRequest{uids, kind, value, wording.tag, onOk, onFail}, nullptr},
                                 .onFail = {[onFail](const Ids& ids, const std::string&) { onFail(ids); }, nullptr},
                                 .onCancel = {onCancel, owner}});
}

Ids Connection::friendRequest(const std::string& friendID, int kind, int value, OnIds onOk, OnIds onFail,
                              OnIds onCancel, const std::string& from, Object* owner) {
    try {
        return sendRequestsToFriends({friendID}, kind, value, std::move(onOk), std::move(onFail), std::move(onCancel),
                                     from, owner);
    } catch (const std::exception& error) {
        Log::e(concat("FriendRequest ERROR : ", error.what()));
        return {};
    }
}

Promise<Value> Connection::acceptRequest(const Value& params) {
    return CommandPath::performServerCommand("accept", params, CommandPath::EMULATOR_NO);
}

void Connection::viralActionProgress(const Value& params) {
    CommandPath::sendAndMerge("v_action", params);
}

std::vector<Ref<SocApiUser>> Connection::getFriends(int kind) {
    std::vector<Ref<SocApiUser>> friends = FriendsManager::instance().notInAppFriendsArr();
    std::erase_if(friends, [kind](const auto& one) { return FriendsLock::instance().isLocked(one->network_id, kind); });
    return friends;
}

Promise<> Connection::checkSocialNetworkAvailable(bool showLabel) {
    const Deferred<> result;
    const auto onReachable = [result] {
        if (CurrentNetwork::isNO())
            result.reject("No Social Network");
        else
            result.resolve();
    };
    NetworkChecker::checkNetwork(showLabel).then(onReachable,
                                                 [result](const std::string& reason) { result.reject(reason); });
    return result.promise();
}

} // namespace game
