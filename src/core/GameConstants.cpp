#include "core/GameConstants.h"

namespace game {

int GameConstants::getSpecialFruitScore(int type) {
    struct Score {
        int type; // the goal code of FruitList, which lives in a higher room
        int score;
    };
    static constexpr Score SCORES[] = {
        {90, DOMINO_SPIRIT_SCORE},     // SPIRIT
        {106, DOMINO_CLOUD_SCORE},     // CLOUD
        {110, DOMINO_GRID_SCORE},      // GRID
        {112, DOMINO_ICE_SCORE},       // ICE_BLOCK
        {115, DOMINO_BASKET_SCORE},    // BASKET
        {116, DOMINO_BEE_SCORE},       // BEE
        {117, DOMINO_HONEYCOMB_SCORE}, // HONEYCOMB
        {126, DOMINO_AMULET_SCORE},    // AMULET
        {127, DOMINO_FOG_SCORE},       // FOG
        {140, DOMINO_FLOWER_SCORE},    // FLOWERS
        {160, DOMINO_CLOUD_SCORE},     // COLORED_CLOUD
        {170, DOMINO_BUTTERFLY_SCORE}, // BUTTERFLY
        {190, DOMINO_JEWEL_SCORE},     // JEWEL
        {200, DOMINO_VOODOO_SCORE},    // VOODOO
    };
    for (const Score& row : SCORES) {
        if (row.type == type)
            return row.score;
    }
    return 0;
}

} // namespace game
