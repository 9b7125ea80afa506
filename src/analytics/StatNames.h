#pragma once

namespace game {

/// The words in which screens and dialogs report to Stat, through which they are reached.
struct StatNames {
    // Where something happened.
    static constexpr const char* FROM_SCREEN_GAME = "screen_game";
    static constexpr const char* FROM_POPUP_LEVEL_START = "popup_level_start"; ///< nothing here uses it
    static constexpr const char* FROM_POPUP_LEVEL_PREFAIL = "popup_level_prefail";
    static constexpr const char* FROM_POPUP_LEVEL_LOSE = "popup_level_fail";
    static constexpr const char* FROM_POPUP_LEVEL_WIN = "popup_level_win";
    static constexpr const char* FROM_POPUP_LEVEL_BOSS_START = "popup_boss_start";
    static constexpr const char* FROM_POPUP_LEVEL_BOSS_PREFAIL = "popup_boss_prefail";
    static constexpr const char* FROM_POPUP_LEVEL_BOSS_LOSE = "popup_boss_fail";
    static constexpr const char* FROM_POPUP_LEVEL_BOSS_WIN = "popup_boss_win";
    static constexpr const char* FROM_POPUP_MINE_WIN = "popup_mine_win";
    static constexpr const char* FROM_POPUP_RECORD_BROKEN = "popup_record_broken";
    static constexpr const char* FROM_POPUP_OUTRUN_FRIEND = "popup_outrun_friend";
    static constexpr const char* FROM_POPUP_LOCATION_COMPLETE = "popup_complete_loc";
    static constexpr const char* FROM_POPUP_BOOSTER = "popup_unlock";
    static constexpr const char* FROM_POPUP_BOOSTER_FIREBALL = "popup_unlock_fireball";
    static constexpr const char* FROM_POPUP_BOOSTER_TORNADO = "popup_unlock_tornado";
    static constexpr const char* FROM_POPUP_BOOSTER_ICEARROW = "popup_unlock_icearrow";
    static constexpr const char* FROM_POPUP_BOOSTER_LIGHTNING = "popup_unlock_lightning";
    static constexpr const char* FROM_POPUP_WHEEL_OF_FORTUNE = "wof";
    static constexpr const char* FROM_POPUP_WHEEL_OF_FORTUNE_MINE = "wof_mine";
    static constexpr const char* FROM_POPUP_NOTIFICATION_OPTIONS = "popup_notification_options";
    static constexpr const char* FROM_POPUP_MAIL = "popup_mail"; ///< nothing here uses it
    static constexpr const char* FROM_POPUP_NEWS = "popup_news"; ///< nothing here uses it
    static constexpr const char* FROM_POPUP_BUFF = "popup_buff"; ///< nothing here uses it

    // For `uiInteraction`: what was done, to which kind of control, and its name.
    static constexpr const char* INTERACTIVE_ACTION_SHOW = "show";
    static constexpr const char* INTERACTIVE_ACTION_CLICK = "click";
    static constexpr const char* INTERACTIVE_ACTION_SELECT = "select";
    static constexpr const char* INTERACTIVE_ACTION_UNSELECT = "unselect";

    static constexpr const char* INTERACTIVE_TYPE_SHOW = "show";
    static constexpr const char* INTERACTIVE_TYPE_START = "start"; ///< nothing here uses it
    static constexpr const char* INTERACTIVE_TYPE_CLOSE = "close";
    static constexpr const char* INTERACTIVE_TYPE_CHECK_BOX = "check_box";
    static constexpr const char* INTERACTIVE_TYPE_NO_DAMAGE = "no_damage";
    static constexpr const char* INTERACTIVE_TYPE_MIN_DAMAGE = "min_damage";
    static constexpr const char* INTERACTIVE_TYPE_MIDDLE_DAMAGE = "middle_damage";
    static constexpr const char* INTERACTIVE_TYPE_MAX_DAMAGE = "max_damage";

    static constexpr const char* INTERACTIVE_NAME_START_LEVEL = "start_level";
    static constexpr const char* INTERACTIVE_NAME_CLOSE_DIALOG = "close_dialog";
    static constexpr const char* INTERACTIVE_NAME_BOSS_DAMAGE_CHOICE = "boss_damage_choice";
};

} // namespace game
