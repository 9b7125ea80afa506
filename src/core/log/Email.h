#pragma once

#include <string>

namespace game {

/// The mail to support that follows a log upload.
struct Email {
    /// Opens the mail application with the endpoint's reply in the body; nothing for an empty reply.
    static void sendBugReport(const std::string& reply = {});

    /// The configured support address, else the one for the current language, else "".
    static std::string reportURL();
};

} // namespace game
