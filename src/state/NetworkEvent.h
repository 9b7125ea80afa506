#pragma once

#include "core/Prelude.h"
#include "engine/base/Event.h"
#include "engine/formats/Value.h"

#include <memory>
#include <string_view>
#include <utility>

namespace game {

/// News of the login network and of the game server. Each name travels on one dispatcher only, and nothing is
/// replayed: subscribe before starting what sends it.
struct NetworkEvent : Event {
    // On the social facade's dispatcher.
    static constexpr const char* API_READY = "api_ready"; ///< the adapter can be asked
    static constexpr const char* INIT_OK = "init_ok";     ///< the profile and the friends are loaded

    // On the bus. NETWORK_ERROR may also come as a plain Event.
    static constexpr const char* AUTH_OK = "auth_ok";
    static constexpr const char* NETWORK_ERROR = "check_network_error";
    static constexpr const char* ERROR_SERVER_RESPONSE = "error_server_response";
    static constexpr const char* API_ERROR = "api_error"; ///< the social load has failed and will not end

    // On the server client's dispatcher.
    static constexpr const char* AUTH_CHANGE = "auth_change";
    static constexpr const char* UPDATE_USER = "update_user"; ///< `param`: the saved user, or nothing
    static constexpr const char* FRIENDS_LIST_DATA = "friends_list_data";
    static constexpr const char* LANG_READY = "lang_ready";
    static constexpr const char* FRIEND_COLLECTED = "friend_collected";
    static constexpr const char* UNJAMMED_FRIEND = "unjammed_friend";                   ///< `param`: {id}
    static constexpr const char* SEND_A_LIFE = "send_a_life";                           ///< `param`: {id}
    static constexpr const char* INVITE_FRIEND = "inviteFriend";                        ///< `param`: {id}
    static constexpr const char* USER_PURCHASE_REAL_MONEY = "user_purchase_real_money"; ///< the first-purchase pack
    static constexpr const char* WHEEL_MINE = "mine_wheel";
    static constexpr const char* LEADERBOARD_UPDATE = "leaderboard_data";

    // Never dispatched.
    static constexpr const char* FRIENDS_APP_LIST_LOADED = "friends_app_list_loaded";
    static constexpr const char* FRIENDS_LIST_LOADED = "friends_list_loaded";
    static constexpr const char* UPDATE_MAP_AFTER_LOGIN = "update_map_after_login";
    static constexpr const char* V_ACTION_CHANGE = "v_action_change";
    static constexpr const char* QUEST = "quest";
    static constexpr const char* JAMMED_FRIENDS_UPDATED = "jammed_friends_updated";
    static constexpr const char* SPIDER_ACTION_CHANGE = "spider_action_change";
    static constexpr const char* LIRRA_ACTION_CHANGE = "lirra_action_change";
    static constexpr const char* BALANCE_CHANGE = "onBalanceChanged";
    static constexpr const char* UPDATE_USER_MONEY = "update_user_money";
    static constexpr const char* NETWORK_GET_DROPPED_RESOURCES = "networkGetDroppedResources";
    static constexpr const char* CHANGE_ACTION_LIST = "change_action_list";
    static constexpr const char* MINES = "mines";

    explicit NetworkEvent(std::string_view type, Value param = {}, bool bubbles = false, bool cancelable = false)
        : Event(type, bubbles, cancelable), param(std::move(param)) {}

    std::unique_ptr<Event> clone() const override {
        return std::make_unique<NetworkEvent>(type, param, bubbles, cancelable);
    }
    std::string_view className() const override { return "NetworkEvent"; }

    Value param;
};

} // namespace game
