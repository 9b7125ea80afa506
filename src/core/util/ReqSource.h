#pragma once

#include <optional>
#include <string>

namespace game {

/// Tells the statistics from which dialog a friend was asked, or a story posted. Each place is good for one request:
/// whoever starts it names the place, and whoever reports it uses that up.
/// Some of the places are not used here.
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
    static std::optional<std::string> getRqSrc(); ///< nothing here calls it
    static void clearRq();                        ///< nothing here calls it

    // The next wall post.
    static void setPostSrc(std::string tag);        ///< nothing here calls it
    static std::optional<std::string> getPostSrc(); ///< nothing here calls it
    static void clearPst();                         ///< nothing here calls it
};

} // namespace game
