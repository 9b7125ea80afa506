#include "rules/FruitList.h"

namespace game {
inline namespace FruitList {

bool isSimple(int type) {
    return isOneOf(rankFromType(type), RANK_NONE, RANK_GRADATION2, RANK_GRADATION3, RANK_STAMP);
}

bool isCombinationType(int type) {
    return rankFromType(type) != RANK_OTHER && !isOneOf(type, CLOUD, GRID, FLOWERS, COLORED_CLOUD);
}

bool rankForCollectBulbAnim(int type) {
    return isOneOf(rankFromType(type), RANK_NONE, RANK_TIME, RANK_4V, RANK_4H, RANK_T, RANK_S, RANK_L, RANK_GRADATION2,
                   RANK_GRADATION3, RANK_STAMP, RANK_FROG);
}

bool varifyVictory(int type) {
    return colorFromType(type) != COLOR_NONE || isRune(type) ||
           isOneOf(type, GUN, BASKET, BEE, HONEYCOMB, CLOUD, ICE_BLOCK, GRID, FIREBALL, STAMP, AMULET, FOG, RANK_BOMB,
                   RANK_FROG, FLOWERS, BALL, PUZZLE, MAPLE, COLORED_CLOUD, BUTTERFLY, SPIRIT, JEWEL, VOODOO);
}

} // namespace FruitList
} // namespace game
