#pragma once

#include "core/events/DataEvent.h"

namespace game {

/// The life of dialogs and the change of the login network.
struct ApplicationEvents : DataEvent<ApplicationEvents> {
    // On the dialog itself; DIALOG_INIT_COMPLETE then also on the bus.
    static constexpr const char* DIALOG_INIT_COMPLETE = "dialogInitComplete";
    static constexpr const char* DIALOG_CONSTRUCT_ERROR = "dialogConstructError";

    // On the dialog manager.
    static constexpr const char* DIALOG_SHOW = "dialogShow";
    static constexpr const char* DIALOG_HIDE = "dialogHide";
    static constexpr const char* DIALOG_CLOSE = "dialogClose";

    // On the bus.
    static constexpr const char* DIALOG_DISPOSE_COMPLETE = "dialogDisposeComplete";
    static constexpr const char* SOCIAL_NETWORK_CHANGED = "SOCIAL_NETWORK_CHANGED";
    static constexpr const char* SOCIAL_NETWORK_CHANGED_CANCEL = "SOCIAL_NETWORK_CHANGED_CANCEL";
    /// Every login and every logout ends with one of them.
    static constexpr const char* NETWORK_SWITCH_ENDS[] = {SOCIAL_NETWORK_CHANGED, SOCIAL_NETWORK_CHANGED_CANCEL};

    // Never dispatched.
    static constexpr const char* GAME_LOADED = "gameLoaded"; ///< nothing here uses it

    using DataEvent::DataEvent;
    std::string_view className() const override { return "ApplicationEvents"; }
};

} // namespace game
