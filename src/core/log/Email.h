#pragma once

#include <string>

namespace game {

/// Mails to support. Each opens in the mail application, for the player to send.
struct Email {
    static void toSupport(const std::string& title, const std::string& body);
    /// Follows a log upload, with the endpoint's reply in the body; nothing for an empty reply. Where support has no
    /// address, the player is told instead where the log lies.
    static void sendBugReport(const std::string& reply = {});

    /// The configured support address, else the one for the current language, else "".
    static std::string reportURL();
};

} // namespace game
