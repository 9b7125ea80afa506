#pragma once

#include "social/mail/UserMailData.h"

#include <string>

namespace game {

/// What the row of a letter says, by its kind.
struct MailWording {
    // The icons that a row has.
    static constexpr const char* LIFE = "IconSendHeartMail";
    static constexpr const char* COIN = "IconSendCoin";
    static constexpr const char* COINS = "IconCoinsMail";
    static constexpr const char* GIFT = "IconGiftHeartMail";

    /// `name` is the sender's first name.
    static MailWording of(const UserMailData& entry, const std::string& name);

    std::string title;
    std::string description;
    std::string_view icon = {}; ///< empty for none
};

} // namespace game
