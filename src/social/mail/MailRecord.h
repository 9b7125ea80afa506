#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <cstdint>
#include <optional>
#include <string>

namespace game {

/// One request of a friend, as the game server sends it in "mail_in".
struct MailRecord {
    static MailRecord from(const Value& record);

    std::string user_id; ///< the sender
    int request_id = 0;  ///< the kind: see FriendRequest
    std::string value;   ///< an amount or a marker, by kind
    int count = 0;
    std::string message; ///< the token of the text that it was sent with
    std::string soc_request_id;
    int last_days_visit = 0;
    std::optional<int64_t> exp_time; ///< seconds on the server's clock
};

} // namespace game
