#pragma once

#include "core/events/DataEvent.h"

namespace game {

/// Events on the server client's dispatcher.
struct BodyEvent : DataEvent<BodyEvent> {
    // The coin sale; a tick carries the remaining seconds.
    static constexpr const char* COINS_ACTION_TICK = "coins_action_tick";
    static constexpr const char* COINS_ACTION_COMPLETE = "coins_action_complete";

    // The application goes to the background and all saves are written.
    static constexpr const char* SAVE_PROGRESS = "save_progress";

    // Never dispatched.
    static constexpr const char* MINESWEEPER_ACTION_TICK = "minesweeperActionTick";         ///< nothing here uses it
    static constexpr const char* MINESWEEPER_ACTION_COMPLETE = "minesweeperActionComplete"; ///< nothing here uses it
    static constexpr const char* PAYMENT_STATUS = "paymentStatus";                          ///< nothing here uses it
    static constexpr const char* NOTIFICATION_STATUS = "notificationStatus";                ///< nothing here uses it

    using DataEvent::DataEvent;
    std::string_view className() const override { return "BodyEvent"; }
};

} // namespace game
