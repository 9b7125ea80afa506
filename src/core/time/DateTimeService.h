#pragma once

#include "core/time/IDateTimeService.h"

#include <cstdint>
#include <functional>

namespace game {

/// The server's time in whole seconds, as the server client knows it; the device's own until that is installed.
class DateTimeService : public IDateTimeService {
public:
    static void setServerClock(std::function<int64_t()> unixTime);

    double unixTime() const override;
};

} // namespace game
