#pragma once

#include "engine/formats/Value.h"
#include "social/mail/UserMailData.h"

#include <vector>

namespace game {

/// The requests that friends have sent to the player through the game server, grouped into the rows of the mail.
class UserMail {
public:
    /// On the bus, at the end of `delMail`: the mail dialog, while visible, builds its rows anew.
    static constexpr const char* MAIL_DELETED = "mailDeleted";

    // From replies.
    /// Replaces the incoming mail, and sends GameEvent::UPDATE_MAIL_COUNT. Strangers' requests are dropped.
    static void setInMail(const Value& records);
    static void setOutMail(const Value& records);

    // Reading.
    /// The live list: copy it before deleting from it.
    static const std::vector<Ref<UserMailData>>& getInMail();
    /// As it was received.
    static Value getOutMail(); ///< nothing here calls it
    /// The number of requests; a row counts with all its senders.
    static int hasMail();

    // Deleting. Neither sends GameEvent::UPDATE_MAIL_COUNT.
    static void delMail(UserMailData& entry);
    static void clear();
};

} // namespace game
