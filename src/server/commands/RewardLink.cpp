// The reward link with which the game was launched.
#include "core/log/Log.h"
#include "core/util/Texts.h"
#include "engine/time/Clock.h"
#include "server/Connection.h"
#include "server/path/CommandPath.h"
#include "server/replies/ReplyMerge.h"
#include "state/CurrentNetwork.h"

namespace game {
namespace {

constexpr double WAIT_FOR_LOGIN_MS = 3000;

struct LinkWait {
    int timer = 0;
};

/// As it stands in the link, up to the next "&"; "" when there is none.
std::string parameterOf(const std::string& link, const std::string& name) {
    const std::string pairs = replaceAll(link, "?", "&");
    const std::string start = name + "=";
    for (const std::string_view pair : split(pairs, '&')) {
        // A link without a query has its first pair right behind the last slash.
        const size_t slash = pair.substr(0, pair.find('=')).rfind('/');
        if (const auto own = pair.substr(slash == pair.npos ? 0 : slash + 1); own.starts_with(start))
            return std::string(own.substr(start.size()));
    }
    return {};
}

void complete() {
    connectionState().isSendAdLinkDataComplete = true;
    connectionState().invokeArguments.clear();
}

} // namespace

void Connection::sendAdLinkData() {
    int& wait = runState<LinkWait>().timer;
    if (CurrentNetwork::isNO() || !connectionState().AuthSocReady) {
        if (!pending(wait))
            wait = after(WAIT_FOR_LOGIN_MS, [] {
                runState<LinkWait>().timer = 0;
                sendAdLinkData();
            });
        return;
    }
    cancel(wait);

    const std::string link = connectionState().invokeArguments;
    if (link.empty())
        return complete();
    const std::string reward = parameterOf(link, "reward");
    const std::string sig = parameterOf(link, "sig_reward");
    if (reward.empty() || sig.empty()) {
        Log::w(concat("sendAdLinkData - Invalid args reward = ", reward, reward.empty() ? "" : " sig = "));
        return complete();
    }
    const auto onReply = [link](const std::string& reply) {
        if (connectionState().invokeArguments == link)
            complete();
        else // a further launch has brought another link meanwhile
            sendAdLinkData();
        ReplyMerge::parseResponse(reply);
    };
    CommandPath::sendCommand("check_reward_link", Value::object({{"link_reward", reward}, {"sig_reward", sig}}),
                             onReply);
}

} // namespace game
