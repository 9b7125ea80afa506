#include "social/networks/facebook/OpenGraph.h"

#include "core/config/Config.h"
#include "core/config/IpManager.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "core/net/Reason.h"
#include "core/text/LangManager.h"
#include "core/util/Texts.h"
#include "engine/formats/UrlEncoding.h"
#include "engine/services/Services.h"
#include "engine/services/Social.h"
#include "social/OxaSocApi.h"
#include "social/networks/facebook/FBGraphRequestHelper.h"
#include "social/networks/facebook/FBMNetwork.h"
#include "state/ServerSettings.h"

namespace game {
namespace {

constexpr const char* DEFAULT_PAGE = "versions/ver-01/data/og/og.php"; ///< on the web server

std::string qualified(std::string_view name) {
    return concat(Config::getText("facebook_namespace"), ":", name);
}

std::string withoutBlanks(std::string_view text) {
    return replaceAll(text, " ", "%20");
}

std::string objectAddress(const OpenGraphPost& post) {
    std::string address = serverSettings().FB_ACTION_URL;
    if (address.empty())
        address = IpManager::serverURL() + DEFAULT_PAGE;
    address += concat("?action=", post.action.action, "&type=", post.action.type);
    if (post.action.address == FBAction::Address::WithId)
        address += concat("&id=", post.id);
    // These may be friends' names, which must not add fields of their own. The page decodes a description twice.
    for (size_t i = post.titleReplaces.size(); i-- > 0;)
        address += concat("&title_replaces", i, "=", encodeComponent(post.titleReplaces[i]));
    for (size_t i = post.descReplaces.size(); i-- > 0;)
        address += concat("&desc_replaces", i, "=", encodeComponent(withoutBlanks(post.descReplaces[i])));
    return address + "&locale=" + LangManager::getLanguageForFB();
}

std::function<void(const std::string&)> reportingTo(const Callback<const std::string&>& onError) {
    return [onError](const std::string& refusal) {
        if (refusal == Reason::CANCEL) {
            Log::i(FBMNetwork::LOG_CH, "Action Post Canceled By User");
            return onError(Reason::CANCEL);
        }
        Log::w(FBMNetwork::LOG_CH, "Error Show Action Post Dialog",
               FBGraphRequestHelper::failureOf(refusal).errorMessage);
        onError(Reason::IO_ERROR);
    };
}

void shareByDialog(const OpenGraphPost& post) {
    const auto first = [](const std::vector<std::string>& texts) {
        return texts.empty() ? "" : withoutBlanks(texts.front());
    };
    const auto onShared = [onDone = post.onDone](const Social::Post& shared) {
        Log::i(FBMNetwork::LOG_CH, "Action Post Dialog Succeeded");
        onDone(shared.postId);
    };
    services()
        .social()
        .share(qualified(post.action.action), qualified(post.action.type), first(post.titleReplaces),
               first(post.descReplaces), OxaSocApi::APP_URL())
        .then(onShared, reportingTo(post.onError));
}

void postByRequest(const OpenGraphPost& post) {
    Value params = Value::object().set(post.action.type, objectAddress(post));
    if (!post.message.empty())
        params.set("message", post.message);
    if (post.explicitlyShared)
        params.set("fb:explicitly_shared", true);
    const auto onReply = [onDone = post.onDone](const Social::GraphReply& reply) {
        Log::i(FBMNetwork::LOG_CH, "Action Post Request Succeeded");
        onDone(GraphEvent{.object = reply.object, .text = reply.text}.content()["id"].toText());
    };
    services()
        .social()
        .graph("/me/" + qualified(post.action.action), "POST", params, OxaSocApi::PERMISSION_PUBLISH_ACTIONS)
        .then(onReply, reportingTo(post.onError));
}

} // namespace

void OpenGraph::publish(const OpenGraphPost& post) {
    if (!NetworkChecker::getNetworkAvailable(true)) {
        Log::w(FBMNetwork::LOG_CH, "Abort Action Post No Network");
        return post.onError({});
    }
    if (post.action.name.empty())
        return Log::w(FBMNetwork::LOG_CH, "Abort Action Post No FBAction Object Passed");
    if (post.action.address == FBAction::Address::Refused)
        return Log::w(FBMNetwork::LOG_CH, "Abort Action Post Unknown Action Name Passed", post.action.name);
    post.shareOpenGraph ? shareByDialog(post) : postByRequest(post);
}

} // namespace game
