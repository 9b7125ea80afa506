#pragma once

namespace game {

/// The names that SoundManager plays. A sound is named after its file in the sound packs; several constants may share
/// one file.
struct MSound {
    // Music.
    static constexpr const char* MUSIC_GAMEPLAY = "theme_field_2";
    static constexpr const char* MUSIC_BOSS = "boss_theme";
    static constexpr const char* MUSIC_WINNERBONUS = "theme_field_remix";
    static constexpr const char* MUSIC_WINNERBONUS_BOSS = "boss_theme_remix";
    static constexpr const char* MUSIC_LOBBY = "map_theme_1";

    // Effects.
    static constexpr const char* BEEHIVE_DAMAGE = "hive_damage";
    static constexpr const char* BEEHIVE_DESTROY = "hive_destroy";
    static constexpr const char* AMULET_MATCH = "amulet_match";
    static constexpr const char* AMULET_TRANSFORM = "amulet_transformation";
    static constexpr const char* FOG_DESTROY = "fog_destroy";
    static constexpr const char* FOG_APPEAR = "fog_appear";
    static constexpr const char* BASKET_DONE = "basket_done";
    static constexpr const char* BEE_MOVE = "bee_move";
    static constexpr const char* BOSS_LOSE = "boss_lose";
    static constexpr const char* BOSE_SHOOT = "boss_shoot";
    static constexpr const char* BOSS_SHOT_IMPACT = "boss_shot_impact";
    static constexpr const char* PUT_BUTTON = "put_button";
    static constexpr const char* DOOR_OPEN = "door_open";
    static constexpr const char* ICE_DOWN = "ice_down";
    static constexpr const char* ICE_UP = "ice_up";
    static constexpr const char* THUMP_PLATFORMS = "thump_platforms";
    static constexpr const char* GUN_WITCH = "volley_gun_witch";
    static constexpr const char* STAMP_REMOVE = "print_sound";
    static constexpr const char* CLICK = "click";
    static constexpr const char* ENEMY_VOISE_1 = "enemy_voise_01";
    static constexpr const char* ENEMY_VOISE_2 = "enemy_voise_02";
    static constexpr const char* ENEMY_VOISE_3 = "enemy_voise_03";
    static constexpr const char* FIRE_INGR = "fire_ingr";
    static constexpr const char* GET_SPEC = "get_spec";
    static constexpr const char* GET_SUPER = "get_super";
    static constexpr const char* GET_VEG_ALL = "get_veg_all";
    static constexpr const char* GRID_DESTROY = "grid_destroy";
    static constexpr const char* GUN_CHARGE = "gun_charge";
    static constexpr const char* GUN_SHOOT = "gun_shoot";
    static constexpr const char* HONEY_DESRTOY = "honey_destroy";
    static constexpr const char* LOSE = "lose";
    static constexpr const char* MIX_SUPER = "mix_super";
    static constexpr const char* MOVES = "moves";
    static constexpr const char* STAR_GET = "star_get";
    static constexpr const char* STAR_GET_WINDOW_1 = "star_get_window_01";
    static constexpr const char* STAR_GET_WINDOW_2 = "star_get_window_02";
    static constexpr const char* STAR_GET_WINDOW_3 = "star_get_window_03";
    static constexpr const char* START_MEGAHARVESTER = "start_megaharvester";
    static constexpr const char* UPLINE1 = "upline1";
    static constexpr const char* UPLINE2 = "upline2";
    static constexpr const char* UPLINE3 = "upline3";
    static constexpr const char* UPLINE4 = "upline4";
    static constexpr const char* USE_4_BOMB = "use_4_bomb";
    static constexpr const char* USE_BEIGE = "use_beige";
    static constexpr const char* USE_BLUE_1 = "use_blue_1";
    static constexpr const char* USE_BLUE_2 = "use_blue_2";
    static constexpr const char* USE_BLUE_3 = "use_blue_3";
    static constexpr const char* USE_GREEN_1 = "use_green_1";
    static constexpr const char* USE_1_BOMB = "use_l_bomb";
    static constexpr const char* USE_PURPLE = "use_purple";
    static constexpr const char* USE_RED = "use_red";
    static constexpr const char* USE_T_BOMB = "use_t_bomb";
    static constexpr const char* USE_YELLOW = "use_yellow";
    static constexpr const char* VEG_HIT = "veg_hit";
    static constexpr const char* WIN_BOSS = "win_boss";
    static constexpr const char* WINDOW_HIDE = "window_hide";
    static constexpr const char* WINDOW_SHOW = "window_show";
    static constexpr const char* SELECT_BOOSTER = "select_boost";
    static constexpr const char* BOOSTER_FIREBALL = "shovel";
    static constexpr const char* BOOSTER_FROZEN_ARROW = "locust";
    static constexpr const char* BOOSTER_LIGHTING = "chabby";
    static constexpr const char* BOOSTER_TORNADO = "moves";
    static constexpr const char* ACHIVEMENT = "achievement";
    static constexpr const char* CLOUD_DESTROY_2 = "cloud_destroy_v.2";
    static constexpr const char* CLOUD_DESTROY_3 = "cloud_destroy_v.3";
    static constexpr const char* DROP_FIELD = "drop_field";
    static constexpr const char* MOVE = "move";
    static constexpr const char* NEW_LEVEL = "new_level";
    static constexpr const char* OUT_PROCESS = "out_process";
    static constexpr const char* WIN_LEVEL = "win_level";
    static constexpr const char* BUILD_START = "build";
    static constexpr const char* BUILD_FINISH = "fanfare";
    static constexpr const char* BOMB_DESTROY = "bomb_destroy";
    static constexpr const char* FROG_SOUND = "frog_sound";
    static constexpr const char* FLOWER_SOUND = "destroy_stone";
    static constexpr const char* BUTTERFLY = "butterfly";
    static constexpr const char* DIALOG_HIDE = "dialogHide";
};

} // namespace game
