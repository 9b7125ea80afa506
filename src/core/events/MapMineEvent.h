#pragma once

#include "core/events/DataEvent.h"

namespace game {

/// The mine's wheel, on the bus.
struct MapMineEvent : DataEvent<MapMineEvent> {
    // Carries the value of "mine_wheel_time" of a server reply.
    static constexpr const char* WHEEL_SHOW = "wheelShow";

    // Carries an object with "msecs_before_next_roll".
    static constexpr const char* WHEEL_UPDATE_TIME = "updateTimeWheel";

    // Never dispatched.
    static constexpr const char* WHEEL_DATA_UPDATED = "mineWheelDataUpdated"; ///< nothing here uses it

    using DataEvent::DataEvent;
    std::string_view className() const override { return "MapMineEvent"; }
};

} // namespace game
