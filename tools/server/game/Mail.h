#pragma once

#include "tools/server/game/Command.h"

namespace backend {

/// The kinds of request that mean something to the server.
namespace Kind {
constexpr int ASK_LIFE = 5;
constexpr int LIFE = 6;
constexpr int THANKS = 8;
constexpr int COIN = 10;
constexpr int JOINED = 1002; ///< from whoever was invited
constexpr int INVITATION = 1003;
constexpr int GIFT = 1010;
} // namespace Kind

/// Puts a letter into a mailbox, in place of the sender's last one of that kind: the game shows no more than that.
/// `details` may have `value`, `message` and `soc_request_id`.
void deliver(const Value& account, const std::string& sender, int kind, const Value& details, int64_t now);
/// Adds the player's letters to the reply.
void tellMail(Command& command);

} // namespace backend
