#pragma once

#include <optional>
#include <string>

namespace game {

/// Where in the interface the next friend request and the next wall post were started. A screen sets the slot just
/// before it starts the request; reading a slot empties it.
class ReqSource {
public:
    static constexpr const char* NO_LIVES_ASK = "no_lives_ask";
    static constexpr const char* FRIEND_ROW_GIFT = "rcst_wndw_gift";
    static constexpr const char* LEADERBOARD_INVITE = "rcst_tp_lst_inv_frnd";

    // The next friend request.
    static void setRqSrc(std::string tag);
    static std::optional<std::string> getRqSrc();

    // The next wall post.
    static void setPostSrc(std::string tag);
    static std::optional<std::string> getPostSrc();
};

} // namespace game
