#pragma once

#include <array>
#include <cstdint>
#include <limits>
#include <string_view>

namespace game {

/// Numbers that several screens and rules share. Some of them are not used here.
struct GameConstants {
    // What a lost level is continued with: for coins, through friends, after a video.
    static constexpr int ADD_MOVES_ON_LEVEL = 5;
    static constexpr int ADD_MOVES_ON_LEVEL_FRIEND = 3;
    static constexpr int ADD_MOVES_ON_LEVEL_VIDEO = 3;
    static constexpr int ADD_TIME_ON_LEVEL = 30;
    static constexpr int ADD_TIME_ON_LEVEL_FRIEND = 15;
    static constexpr int ADD_TIME_ON_LEVEL_VIDEO = 15;
    static constexpr int ADD_BOMB_LEVEL = 5;
    static constexpr int ADD_BOMB_LEVEL_FRIEND = 3;
    static constexpr int ADD_BOMB_LEVEL_VIDEO = 3;

    // Scores on levels with combination goals.
    static constexpr int DOMINO_ONE_BOTTLE_SCORE = 100;      // each piece of a counted combination
    static constexpr int DOMINO_ONE_OTHER_BOTTLE_SCORE = 10; // a piece of a goal's colour, removed in another shape
    static constexpr int DOMINO_BOTTLE_SCORE_WIN = 30;       // a piece removed during the winner bonus
    static constexpr int DOMINO_GUNSHOT_SCORE = 50;
    static constexpr int DOMINO_SPIRIT_SCORE = 100;
    static constexpr int DOMINO_BUTTERFLY_SCORE = 100;
    static constexpr int DOMINO_CLOUD_SCORE = 100;
    static constexpr int DOMINO_BASKET_SCORE = 100;
    static constexpr int DOMINO_BEE_SCORE = 500;
    static constexpr int DOMINO_GRID_SCORE = 100;
    static constexpr int DOMINO_HONEYCOMB_SCORE = 50;
    static constexpr int DOMINO_ICE_SCORE = 100;
    static constexpr int DOMINO_AMULET_SCORE = 500;
    static constexpr int DOMINO_FOG_SCORE = 50;
    static constexpr int DOMINO_FLOWER_SCORE = 100;
    static constexpr int DOMINO_JEWEL_SCORE = 500;
    static constexpr int DOMINO_VOODOO_SCORE = 100;

    /// The score of removing a special element. Only the goal code of a family counts; every other code gives 0.
    static int getSpecialFruitScore(int type);

    // The interface.
    static constexpr int COUNT_COINS_FOR_FRIEND = 5;
    static constexpr int UNLOCK_WHEEL_OF_FORTUNE_LEVEL = 1010; // the wheel comes above this level of Mirel's world
    static constexpr bool IS_VALENTINE = false;
    static constexpr int HINT_WIDTH = 200;
    static constexpr const char* SPECIAL_CHARS_PERCENT = "%";

    // Not in use at present.
    static constexpr int NUMBER_OF_IMAGES_SETS = 2;
    static constexpr int CONTINUE_LEVEL_MIN = 10;
    static constexpr int CONTINUE_LEVEL_MAX = 105;
    static constexpr int COUNT_COINS_FOR_SHARE_STATUS = 3;
    static constexpr int UNLOCK_BUY_VIP_POPUP_LEVEL = 1016;
    static constexpr int USERS_FIRST_LOAD = 200;
    static constexpr int USERS_FIRST_LOAD_OK = 100;
    static constexpr const char* MIXI_PRICE_POINT = " pt";
    static constexpr int WHEEL_COINS_COST = 19;
    static constexpr int COST_OF_BUY_MOVES_FOR_REAL = 3;
    static constexpr int LEVEL_TO_REMOVE_VEGETABLES = 1;
    static constexpr int LEVEL_TO_HIT_FLOWER = 30;
    static constexpr int LEVEL_TO_HIT_SWAMP = 45;
    static constexpr int LEVEL_TO_HIT_CHERRY = 60;
    static constexpr int LEVEL_TO_HIT_LEAVES = 75;
    static constexpr int LEVEL_TO_HIT_MUSHROOM = 105;
    static constexpr int LEVEL_TO_HIT_ONLY_MUSHROOM = 120;
    static constexpr int LEVEL_TO_HIT_FLOWER_RED = 180;
    static constexpr int MM_MAX_FRIENDS_AT_REQUEST = 200;
    static constexpr int MINER_LEVEL_SCORE_EASY = 2850;
    static constexpr int MINER_LEVEL_SCORE_MEDIUM = 3050;
    static constexpr int MINER_LEVEL_SCORE_HARD = 3250;
    static constexpr std::array COMPLETION_LEVELS_LOCATION = {
        15,   30,   45,   60,   75,   90,   105,  120,  135,  150,  165,  180,  195,  210,  225,  240,
        1015, 1030, 1045, 1060, 1075, 1090, 1105, 1120, 1135, 1150, 1165, 1180, 1195, 1210, 1225, 1240};
    static constexpr int TRACK_CUSTOM_PROGRESS_MAX_LEVEL = std::numeric_limits<std::int32_t>::max();
    static constexpr int USERS_LIMIT_AT_ONE_LOAD(std::string_view network) {
        return network == "ok" ? 300 : network == "mm" ? 200 : 100;
    }
};

} // namespace game
