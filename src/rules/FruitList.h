#pragma once

#include <array>
#include <cstdint>
#include <string_view>

namespace game {

/// The type codes of everything that stands on the board or is a goal, and the rules that take a code apart. Level
/// files speak in these numbers, so none of them may change. A coloured element's code is its rank plus its colour.
inline namespace FruitList {

// Colours. "White" is beige on screen; amulets carry a colour of their own so that they match only each other.
inline constexpr int COLOR_NONE = 0, COLOR_RED = 1, COLOR_WHITE = 2, COLOR_YELLOW = 3, COLOR_GREEN = 4, COLOR_BLUE = 5,
                     COLOR_VIOLET = 6, COLOR_AMULET = 10;
inline constexpr int COLOR_COUNT = 6;
inline constexpr std::array<std::string_view, COLOR_COUNT + 1> COLOR_NAMES = {"none",  "red",  "beige", "yellow",
                                                                              "green", "blue", "violet"};
inline constexpr std::array<std::uint32_t, COLOR_COUNT + 1> COLORS = {0x000000, 0x811111, 0xD9BB94, 0xF1AD02,
                                                                      0x007B07, 0x209FDC, 0x6A119A};

// Ranks. Those of bombs, frogs, spirits, flowers, coloured clouds and butterflies are also their goal ids.
inline constexpr int RANK_NONE = 0;
inline constexpr int RANK_L = 10;    ///< cross piece
inline constexpr int RANK_S = 20;    ///< super piece
inline constexpr int RANK_T = 30;    ///< bomb piece
inline constexpr int RANK_4H = 40;   ///< clears its row
inline constexpr int RANK_4V = 50;   ///< clears its column
inline constexpr int RANK_TIME = 60; ///< adds seconds
inline constexpr int RANK_BOMB = 70; ///< counts moves down
inline constexpr int RANK_FROG = 80;
inline constexpr int SPIRIT = 90;
inline constexpr int RANK_OTHER = 100; ///< every code that no other rank claims
inline constexpr int FLOWERS = 140, COLORED_CLOUD = 160, BUTTERFLY = 170;
inline constexpr int RANK_GRADATION1 = 1000, RANK_GRADATION2 = 2000, RANK_GRADATION3 = 3000;
inline constexpr int RANK_STAMP = 4000;

// Pieces that rules name one by one.
inline constexpr int FRUIT_NONE = 0, FRUIT_RED = 1, FRUIT_WHITE = 2, FRUIT_YELLOW = 3, FRUIT_GREEN = 4, FRUIT_BLUE = 5,
                     FRUIT_VIOLET = 6;
inline constexpr int FRUIT_RED_S = 21, FRUIT_WHITE_S = 22, FRUIT_YELLOW_S = 23, FRUIT_GREEN_S = 24, FRUIT_BLUE_S = 25,
                     FRUIT_VIOLET_S = 26;
/// Initiator of the hits of two swapped supers. It shares its number with a door button, which never starts a hit.
inline constexpr int FRUIT_S_S = 120;

// Elements of a fixed code.
inline constexpr int RUNE_AIR = 101, RUNE_WATER = 102, RUNE_FIRE = 103, RUNE_EARTH = 104;
inline constexpr int CLOUD = 106; ///< what every cloud reports, whichever code made it
inline constexpr int GUN = 113, BASKET = 115, BEE = 116, HONEYCOMB = 117;
inline constexpr int DOOR_BUTTON_1 = 119, DOOR_BUTTON_2 = 120; ///< opener, switcher
inline constexpr int GUN_WITCH = 121, BEE_HIVE = 122, PUZZLE = 128;
inline constexpr int FLOWER_1 = 141, FLOWER_2 = 142, FLOWER_3 = 143, FLOWER_4 = 144; ///< 4 to 1 lives
inline constexpr int BUTTERFLY_1 = 171, BUTTERFLY_2 = 172, BUTTERFLY_3 = 173;        ///< 3 to 1 lives
inline constexpr int CHEST = 180; ///< plus the colour it drops; bare, its settings name the colour
inline constexpr int JEWEL_1_1 = 191, JEWEL_1_2 = 192, JEWEL_2_1 = 193, JEWEL_2_2 = 194;
inline constexpr int VOODOO = 200, BALL = 201;

// Goal ids that no element is made of.
inline constexpr int GRID = 110, ICE_BLOCK = 112, STAMP = 123, AMULET = 126, FOG = 127, MAPLE = 150, JEWEL = 190;
inline constexpr int FIREBALL = 118; ///< counts the shots of guns

constexpr bool isColor(int value) {
    return value >= COLOR_RED && value <= COLOR_VIOLET;
}

constexpr int typeFromRankAndColor(int rank, int color) {
    return rank + color;
}

/// RANK_OTHER when no rank claims the code; the first gradation is no rank.
constexpr int rankFromType(int type) {
    if (type < 0 || type % 10 > COLOR_COUNT)
        return RANK_OTHER;
    const int rank = type - type % 10;
    const bool known = rank <= SPIRIT || rank == FLOWERS || rank == COLORED_CLOUD || rank == BUTTERFLY ||
                       rank == RANK_GRADATION2 || rank == RANK_GRADATION3 || rank == RANK_STAMP;
    return known ? rank : RANK_OTHER;
}

/// COLOR_NONE for flowers, clouds, butterflies, chests and all fixed codes. A gradation stacked on another code
/// gives the colour of that code.
constexpr int colorFromType(int type) {
    const int color = type % 10;
    const int rank = type - color;
    if (isColor(color) && (rank <= SPIRIT || (rank % 1000 == 0 && rank <= RANK_STAMP)))
        return color;
    if (type > RANK_GRADATION3)
        return colorFromType(type % RANK_GRADATION3);
    return type > RANK_GRADATION2 ? colorFromType(type - RANK_GRADATION2) : COLOR_NONE;
}

/// A time piece counts as the plain piece of its colour.
constexpr int withoutTime(int type) {
    return rankFromType(type) == RANK_TIME ? type - RANK_TIME : type;
}

// What a code is.
constexpr bool isRune(int type) {
    return type >= RUNE_AIR && type <= RUNE_EARTH;
}
constexpr bool isFruitTypeBomb(int type) {
    return rankFromType(type) == RANK_BOMB;
}
constexpr bool isFruitTypeFrog(int type) {
    return rankFromType(type) == RANK_FROG;
}
constexpr bool isFruitTypeFlower(int type) {
    return rankFromType(type) == FLOWERS;
}
constexpr bool isTypeMaple(int type) {
    return type >= MAPLE && type <= MAPLE + 2;
}
constexpr bool isTypeChest(int type) {
    return type >= CHEST && type <= CHEST + COLOR_COUNT;
}
/// A piece without any power: plain, with a gradation or with a stamp.
bool isSimple(int type); ///< nothing here calls it
/// Whether it can be part of a domino combination.
bool isCombinationType(int type);
/// Whether it flies to its goal as a bottle.
bool rankForCollectBulbAnim(int type);
/// Whether a level may name it as a goal.
bool varifyVictory(int type);

} // namespace FruitList

/// `isOneOf(rank, RANK_L, RANK_T)`
template <class Code, class... Codes>
constexpr bool isOneOf(Code code, Codes... codes) {
    return ((code == codes) || ...);
}

} // namespace game
