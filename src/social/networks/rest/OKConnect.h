#pragma once

#include "social/networks/rest/RestQueue.h"

#include <optional>

namespace game {

/// The connector of Odnoklassniki: the sign-in in the web view, and signed REST calls. What a sign-in brings lasts
/// until the next one; without one the calls go out with no token.
///
/// Its settings are "ok_app_id", "ok_public_key", "ok_sign_in_url", "ok_api_url" and ServerSettings::OK_CONNECT_URL.
struct OKConnect {
    static constexpr const char* scope = "VALUABLE ACCESS";

    static std::string app_id();
    // From the sign-in.
    static std::string uid();
    static std::string access_token();
    static std::string auth_key();

    /// Drops the calls that wait. The callback comes once: with the player's id, or with none after a failure, which
    /// missing addresses are at once.
    static void connect(Callback<const std::optional<std::string>&> callback = {});
    static void api(const std::string& method, const Value& parameters, RestQueue::OnReply callback,
                    RestQueue::OnReply failure = {});
};

} // namespace game
