#include "social/networks/GameServiceNetwork.h"

#include "core/net/Reason.h"
#include "core/text/LangManager.h"
#include "social/IGameService.h"
#include "social/OxaSocApi.h"

#include <algorithm>

namespace game {
namespace {

std::string firstGiven(std::initializer_list<std::string> texts) {
    for (const std::string& text : texts)
        if (!text.empty())
            return text;
    return {};
}

} // namespace

GameServiceNetwork::GameServiceNetwork(const Value& params) {
    const IGameService* service = OxaSocApi::gameService();
    _profile->network_id = firstGiven({service ? service->uid() : "", params["viewer_id"].toText()});
    _profile->first_name = firstGiven({service ? service->name() : "", params["firstName"].toText(), "Player"});
    _profile->last_name = params["lastName"].toText();
    _profile->photo = service ? service->photo() : "";
}

std::string GameServiceNetwork::getLanguage() const {
    return LangManager::sysLanguage();
}

void GameServiceNetwork::getProfiles(const NetworkIds& ids, OnProfiles callback) {
    const bool asked = std::find(ids.begin(), ids.end(), _profile->network_id) != ids.end();
    callback(asked ? Profiles{_profile} : Profiles{});
}

NetworkIds GameServiceNetwork::sendRequest(const std::string&, const NetworkIds& ids, RequestCallbacks callbacks) {
    callbacks.onFail(ids, Reason::UNSUPPORTED);
    return {};
}

NetworkIds GameServiceNetwork::sendInvite(const std::string& message, const NetworkIds& ids,
                                          RequestCallbacks callbacks) {
    return sendRequest(message, ids, std::move(callbacks));
}

void GameServiceNetwork::sendNoticeOnWall(const std::string&, const std::string&, const WallPostImageType&, OnText,
                                          OnText onError) {
    onError(Reason::UNSUPPORTED);
}

void GameServiceNetwork::setUserStatus(const std::string&, OnText callback) {
    callback(Reason::UNSUPPORTED);
}

void GameServiceNetwork::showPaymentOrOrderBox(int, int, const std::string&, const std::string&, OnText,
                                               OnText onError) {
    onError(Reason::UNSUPPORTED);
}

} // namespace game
