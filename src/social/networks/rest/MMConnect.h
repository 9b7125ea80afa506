#pragma once

#include "social/networks/rest/RestQueue.h"

#include <optional>

namespace game {

/// The connector of Moi Mir: the sign-in in the web view and then at our backend, and signed REST calls. What a sign-in
/// brings lasts until the next one.
///
/// Its settings are "mm_app_id", "mm_private_key", "mm_sign_in_url", "mm_api_url" and ServerSettings::MM_CONNECT_URL.
struct MMConnect {
    static constexpr const char* scope = "messages,guestbook,stream";

    static std::string app_id();
    // From the sign-in.
    static std::string uid();
    static std::string access_token();
    /// Our backend's; no call is signed with it.
    static std::string auth_key();

    /// Drops the calls that wait. The callback comes once: with `auth_key()`, or with none after a failure, which
    /// missing addresses are at once.
    static void connect(Callback<const std::optional<std::string>&> callback = {});
    static void api(const std::string& method, const Value& parameters, RestQueue::OnReply callback,
                    RestQueue::OnReply failure = {});
};

} // namespace game
