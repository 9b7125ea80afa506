#pragma once

namespace game {

/// The clock of the statistics sender.
class IDateTimeService {
public:
    virtual ~IDateTimeService() = default;

    /// Seconds since 1970.
    virtual double unixTime() const = 0;
};

} // namespace game
