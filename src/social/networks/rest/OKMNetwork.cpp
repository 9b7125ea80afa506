#include "social/networks/rest/OKMNetwork.h"

#include "core/net/Reason.h"
#include "core/text/LangManager.h"
#include "engine/time/Clock.h"
#include "social/networks/rest/OKConnect.h"
#include "state/ServerSettings.h"

namespace game {
namespace {

constexpr double LINK_VERSION_MS = 3600; ///< the service keeps what it has read of a link: each post gets another

} // namespace

OKMNetwork::OKMNetwork(const Value&) : RestNetwork("[OKMNetwork]", OKConnect::api) {}

std::string OKMNetwork::getUserNetworkId() const {
    return OKConnect::uid();
}

std::string OKMNetwork::loginData() const {
    return OKConnect::access_token();
}

Value OKMNetwork::profileQuery() const {
    return Value::object({{"fields", "first_name,last_name,name,pic_1,gender,birthday"}});
}

void OKMNetwork::readLooks(const Value& person, SocApiUser& profile) const {
    profile.photo = person["pic_1"].toText();
    profile.sex = person["gender"] == "female" ? SocApiUser::FEMALE : SocApiUser::MALE;
}

NetworkIds OKMNetwork::sendRequest(const std::string& message, const NetworkIds& ids, RequestCallbacks callbacks) {
    if (ids.empty()) {
        callbacks.onFail({}, Reason::INTERNAL_ERROR);
        return {};
    }
    OKConnect::api("messages.send", Value::object({{"friend_uid", ids.front()}, {"text", message}}),
                   messageAnswer(ids, callbacks));
    return ids;
}

void OKMNetwork::showInviteWindow(const std::string&) {
    sendNoticeOnWall({}, LangManager::get("trythisapp"), WallPostImageType::DAILY, {});
}

void OKMNetwork::sendNoticeOnWall(const std::string&, const std::string& description, const WallPostImageType&,
                                  OnText onDone, OnText) {
    _onPosted = std::move(onDone);
    const std::string version = Value(wallMs() / LINK_VERSION_MS).toText();
    const Value link = Value::object({{"linkUrl", serverSettings().OK_MOBILE_SHARE_URL + "?v=" + version},
                                      {"comment", description + " " + serverSettings().STORE_LINK}});
    OKConnect::api("share.addLink", link, {[this](const Value&) { _onPosted({}); }, this});
}

} // namespace game
