#include "social/networks/rest/MMMNetwork.h"

#include "core/config/Config.h"
#include "core/log/Log.h"
#include "core/net/Reason.h"
#include "core/text/LangManager.h"
#include "core/util/Texts.h"
#include "social/networks/rest/MMConnect.h"
#include "social/networks/rest/WebVisit.h"
#include "state/ServerSettings.h"
#include "ui/WebBrowser.h"

namespace game {

MMMNetwork::MMMNetwork(const Value&) : RestNetwork("[MMMNetwork]", MMConnect::api) {}

MMMNetwork::~MMMNetwork() = default;

std::string MMMNetwork::getUserNetworkId() const {
    return MMConnect::uid();
}

std::string MMMNetwork::loginData() const {
    return MMConnect::access_token();
}

void MMMNetwork::readLooks(const Value& person, SocApiUser& profile) const {
    profile.photo = person["pic_50"].toText();
    profile.sex = person["sex"].looseEquals(0) ? SocApiUser::MALE : SocApiUser::FEMALE;
}

NetworkIds MMMNetwork::sendRequest(const std::string& message, const NetworkIds& ids, RequestCallbacks callbacks) {
    if (ids.empty()) {
        callbacks.onFail({}, Reason::INTERNAL_ERROR);
        return {};
    }
    const std::string link = Config::getText("mm_apps_url") + "/apps/" + getUserNetworkId();
    const auto onFailure = [ids, callbacks](const Value&) { callbacks.onFail(ids, Reason::NETWORK_ERROR); };
    MMConnect::api("messages.post", Value::object({{"uid", ids.front()}, {"message", message + " " + link}}),
                   messageAnswer(ids, callbacks), {onFailure, nullptr});
    return ids;
}

void MMMNetwork::showInviteWindow(const std::string&) {
    Log::add(concat(_logChannel, "::showInviteWindow"));
}

void MMMNetwork::sendNoticeOnWall(const std::string&, const std::string& description, const WallPostImageType& image,
                                  OnText onDone, OnText) {
    const ServerSettings& settings = serverSettings();
    const std::string site = Config::getText("mm_share_url");
    const std::string success = concat(split(site, '/').back(), "/share?success"); // under either scheme
    const auto onLocation = [this, success, onDone](const std::string& location) {
        if (!containsText(location, success))
            return;
        leaveSharePage();
        onDone({});
    };
    leaveSharePage();
    _sharePage = make<WebVisit>(WebVisit::Plan{
        .address = concat(site, "/share?url=", settings.STORE_LINK, "&title=", LangManager::get("game_name"),
                          "&description=", description, "&imageurl=", settings.POSTS_IMAGES_URL, image.name(), ".jpg"),
        .guard = WebBrowser::NO_GUARD,
        .onLocation = onLocation});
}

void MMMNetwork::leaveSharePage() {
    discard(_sharePage);
}

} // namespace game
