#include "state/CurrentNetwork.h"

#include "core/Prelude.h"
#include "engine/base/RunState.h"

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

void CurrentNetwork::setNetwork(const std::string& code) {
    NetworkCodes& codes = runState<NetworkCodes>();
    if (code != codes.current)
        codes.previous = std::exchange(codes.current, code);
}

} // namespace game
