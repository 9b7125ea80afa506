#include "state/CurrentNetwork.h"

#include "core/Prelude.h"
#include "engine/base/RunState.h"
#include "state/SharedManager.h"

namespace game {
namespace {

struct NetworkCodes {
    std::string current = CurrentNetwork::NO;
    std::string previous = CurrentNetwork::NO;
};

} // namespace

std::string CurrentNetwork::network() {
    return runState<NetworkCodes>().current;
}

std::string CurrentNetwork::old_network() {
    return runState<NetworkCodes>().previous;
}

std::string CurrentNetwork::missed() {
    const std::string last =
        SharedManager::getSetting(SharedManager::KEY_LAST_SN_CONNECT, SharedManager::SOCIAL_NETWORK).toText();
    return last.empty() || isLocal(last) || !isNO() ? "" : last;
}

void CurrentNetwork::setNetwork(const std::string& code) {
    NetworkCodes& codes = runState<NetworkCodes>();
    if (code != codes.current)
        codes.previous = std::exchange(codes.current, code);
}

} // namespace game
