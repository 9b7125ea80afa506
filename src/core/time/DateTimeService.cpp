#include "core/time/DateTimeService.h"

#include "engine/base/RunState.h"
#include "engine/time/Clock.h"

#include <cmath>

namespace game {
namespace {

struct ServerClock {
    std::function<int64_t()> unixTime;
};

} // namespace

void DateTimeService::setServerClock(std::function<int64_t()> unixTime) {
    eng::runState<ServerClock>().unixTime = std::move(unixTime);
}

double DateTimeService::unixTime() const {
    const auto& serverTime = eng::runState<ServerClock>().unixTime;
    return serverTime ? static_cast<double>(serverTime()) : std::floor(eng::wallMs() / 1000);
}

} // namespace game
