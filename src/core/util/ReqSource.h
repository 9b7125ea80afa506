#pragma once

#include <optional>
#include <string>

namespace game {

/// Where in the interface the next friend request and the next wall post were started. A screen sets the slot just
/// before it starts the request; reading a slot empties it.
/// Not all of the places have a user yet.
class ReqSource {
public:
    static constexpr const char* BP_L_INV = "bp_l_inv";
    static constexpr const char* BP_L_J_HLP = "bp_l_j_hlp";
    static constexpr const char* BP_R_INV = "bp_r_inv";
    static constexpr const char* BP_F_LIST_INV = "bp_f_list_inv";
    static constexpr const char* BP_F_LIST_J_HLP = "bp_f_list_j_hlp";
    static constexpr const char* LVL_INF_INV_BTN = "lvl_inf_inv_btn";
    static constexpr const char* TOP_LIST_LIVE = "top_list_live";
    static constexpr const char* PREFAIL_INV = "prefail_inv";
    static constexpr const char* RETRY_INV = "retry_inv";
    static constexpr const char* V_ACTION_INV = "v_action_inv";
    static constexpr const char* NO_LIVES_ASK = "no_lives_ask";
    static constexpr const char* V_ACTION_TELL_FRIENDS = "v_action_tell_friends";
    static constexpr const char* LIFE_ASKED = "life_asked";
    static constexpr const char* BEAT_FRIEND_ON_LEVEL = "beat_friend_on_level";
    static constexpr const char* BEAT_FRIEND_ON_MAP = "beat_friend_on_map";
    static constexpr const char* UNLOCK_WHEEL_OF_FORTUNE = "unlock_wheel_of_fortune";
    static constexpr const char* V_DIALOG_TAKE_REWARD = "v_dialog_take_reward";
    static constexpr const char* OVERTAKE_FRIENDS = "overtake_friends";
    static constexpr const char* FRIEND_ROW_GIFT = "rcst_wndw_gift";
    static constexpr const char* LEADERBOARD_INVITE = "rcst_tp_lst_inv_frnd";
    static constexpr int MAX_LEVEL_POSTS = 105;

    // The next friend request.
    static void setRqSrc(std::string tag);
    static std::optional<std::string> getRqSrc(); ///< no caller yet
    static void clearRq();                        ///< no caller yet

    // The next wall post.
    static void setPostSrc(std::string tag);        ///< no caller yet
    static std::optional<std::string> getPostSrc(); ///< no caller yet
    static void clearPst();                         ///< no caller yet
};

} // namespace game
