#include "rules/ElementKind.h"

#include "assets/TesselAtlas.h"

namespace game {
namespace {

using namespace TesselAtlas;

// Which boosters may aim at a kind.
constexpr unsigned NO_BOOSTERS = 0, BY_FIREBALL = 1 << BOOSTER_FIREBALL, BY_TORNADO = 1 << BOOSTER_TORNADO,
                   BY_ARROW = 1 << BOOSTER_FROZEN, BY_LIGHTNING = 1 << BOOSTER_LIGHTING;

// Which explosions count as able to remove it.
bool byNothing(int) {
    return false;
}
bool byGuns(int initiator) {
    return initiator == GUN;
}
bool byCrossAndBomb(int initiator) {
    return isOneOf(rankFromType(initiator), RANK_T, RANK_L);
}
bool byBlasts(int initiator) {
    return isOneOf(rankFromType(initiator), RANK_4H, RANK_4V, RANK_T, RANK_L) ||
           isOneOf(initiator, FRUIT_BLUE_S, FRUIT_WHITE_S, FRUIT_GREEN_S, FRUIT_YELLOW_S, GUN);
}

constexpr unsigned COVERABLE = TAKES_FOG | TAKES_MAPLE;
constexpr unsigned FIXED = NO_FALL | NO_SWAP | NO_MATCH;
constexpr unsigned OBSTACLE = FIXED | NOT_A_PIECE | IRREPLACEABLE;
constexpr unsigned CLOUDY = FIXED | STATIC | NO_FLIGHT | NO_ICE_HIT | SEE_THROUGH | IRREPLACEABLE;
constexpr unsigned RUNIC = NOT_A_PIECE | COLLECTABLE | NO_BURN | IRREPLACEABLE;

constexpr GridPoint HIVE_CELLS[] = {NEAR_BOTTOM};
constexpr GridPoint PUZZLE_CELLS[] = {NEAR_RIGHT, NEAR_BOTTOM, NEAR_RIGHT_BOTTOM};

/// A rank and its six colours.
constexpr ElementKind::Codes family(int rank) {
    return {rank, rank + COLOR_COUNT};
}
constexpr ElementKind::Codes only(int code) {
    return {code, code};
}

// clang-format off
const ElementKind KINDS[] = {
    // Pieces.
    {.codes = family(RANK_NONE),
     .label = "Simple", .icon = "bottle_full_*", .traits = COVERABLE},

    {.codes = family(RANK_TIME),
     .icon = "bottle_full_*", .traits = COVERABLE},

    {.codes = family(RANK_GRADATION2),
     .icon = "bottle_*_state_2", .overlay = "bottle_full_*", .traits = COVERABLE},

    {.codes = family(RANK_GRADATION3),
     .icon = "bottle_*_state_3", .overlay = "bottle_full_*", .traits = COVERABLE},

    {.codes = family(RANK_STAMP),
     .icon = "bottle_full_*", .overlay = "bottle_full_*", .traits = COVERABLE | OWN_COLLECT},

    // Special pieces.
    {.codes = family(RANK_4H),
     .label = "H-Line", .icon = "bottle_full_*", .overlay = "bottle_4H_*", .traits = SPECIAL | TAKES_MAPLE},

    {.codes = family(RANK_4V),
     .label = "V-Line", .icon = "bottle_full_*", .overlay = "bottle_4V_*", .traits = SPECIAL | TAKES_MAPLE},

    {.codes = family(RANK_L),
     .label = "Cross", .icon = "bottle_full_*", .overlay = "bottle_L_*", .traits = SPECIAL | TAKES_MAPLE},

    {.codes = family(RANK_T),
     .label = "Bomb", .icon = "bottle_full_*", .overlay = "bottle_T_*", .traits = SPECIAL},

    {.codes = family(RANK_S),
     .label = "Super", .icon = "bottle_full_*", .overlay = "bottle_5_*", .traits = SPECIAL | LINGERS | TAKES_MAPLE},

    // What matches like a piece.
    {.codes = family(RANK_BOMB),
     .label = "Bomb", .icon = "bomb_*", .overlay = "bottle_full_*", .pack = ATLAS_BOMBS,
     .traits = IRREPLACEABLE | TAKES_MAPLE},

    {.codes = family(RANK_FROG),
     .label = "Frog", .icon = "frog_*", .overlay = "bottle_full_*", .pack = ATLAS_FROGS, .traits = COVERABLE},

    {.codes = family(SPIRIT),
     .icon = "bottle_full_*", .pack = ATLAS_SPIRIT, .traits = NO_FLIGHT | LINGERS | COVERABLE,
     .counted = Counted::Spirit},

    {.codes = {AMULET_1, AMULET_2},
     .label = "Amulet", .pack = ATLAS_AMULET_ANIMATION, .traits = OWN_COLLECT | COVERABLE, .burnedBy = byGuns},

    // What falls but never matches.
    {.codes = only(RUNE_AIR),
     .label = "A-Rune", .icon = "ingredient_air", .traits = RUNIC, .boosters = BY_TORNADO},
    {.codes = only(RUNE_WATER),
     .label = "W-Rune", .icon = "ingredient_water", .traits = RUNIC, .boosters = BY_TORNADO},
    {.codes = only(RUNE_FIRE),
     .label = "F-Rune", .icon = "ingredient_fire", .traits = RUNIC, .boosters = BY_TORNADO},
    {.codes = only(RUNE_EARTH),
     .label = "E-Rune", .icon = "ingredient_earth", .traits = RUNIC, .boosters = BY_TORNADO},

    {.codes = family(BUTTERFLY), .type = BUTTERFLY,
     .pack = ATLAS_BUTTERFLY, .traits = NO_MATCH | NO_FLIGHT | NOT_A_PIECE | COLLECTABLE, .burnedBy = byGuns,
     .counted = Counted::Butterfly},

    {.codes = family(CHEST), .type = CHEST,
     .pack = ATLAS_CHEST, .traits = NO_MATCH | NO_FLIGHT | NOT_A_PIECE,
     .boosters = BY_FIREBALL | BY_ARROW | BY_TORNADO, .burnedBy = byGuns, .counted = Counted::Chest},

    // Obstacles.
    {.codes = {CLOUD_1, CLOUD_2}, .type = CLOUD,
     .label = "Cloud", .icon = "cloud_2", .pack = ATLAS_FIELD_CLOUDS_ANIM, .traits = CLOUDY,
     .boosters = BY_FIREBALL | BY_ARROW, .burnedBy = byGuns},
    {.codes = only(CLOUD_3), .type = CLOUD,
     .label = "Cloud", .pack = ATLAS_FIELD_CLOUDS_ANIM, .traits = CLOUDY, .boosters = BY_FIREBALL | BY_ARROW,
     .burnedBy = byGuns},

    {.codes = family(COLORED_CLOUD), .type = COLORED_CLOUD,
     .pack = ATLAS_CLOUD_COLORED, .traits = CLOUDY, .boosters = BY_FIREBALL | BY_ARROW, .burnedBy = byGuns},

    {.codes = family(FLOWERS), .type = FLOWERS,
     .icon = "stoneflower_05", .pack = ATLAS_FLOWERS, .traits = OBSTACLE | STATIC,
     .boosters = BY_FIREBALL | BY_ARROW | BY_LIGHTNING, .burnedBy = byGuns},

    {.codes = {JEWEL_1_1, JEWEL_2_2}, .type = JEWEL,
     .pack = ATLAS_JEWEL, .traits = OBSTACLE | STATIC | NO_FLIGHT | STOPS_WAVES, .boosters = BY_FIREBALL | BY_ARROW},

    {.codes = only(VOODOO),
     .pack = ATLAS_VOODOO, .traits = FIXED | NOT_A_PIECE | STATIC | NO_FLIGHT, .boosters = BY_FIREBALL | BY_ARROW,
     .burnedBy = byGuns, .counted = Counted::Voodoo},

    {.codes = only(HONEYCOMB),
     .label = "Comb", .icon = "honeyComb", .traits = OBSTACLE | NO_BURN,
     .boosters = BY_FIREBALL | BY_ARROW | BY_LIGHTNING, .burnedBy = byBlasts},

    // Creatures and machines.
    {.codes = only(BEE),
     .label = "Bee", .icon = "bee", .pack = ATLAS_BEE_ANIMATION, .traits = OBSTACLE,
     .boosters = BY_FIREBALL | BY_ARROW | BY_TORNADO},

    {.codes = only(BEE_HIVE),
     .label = "Beehive", .pack = ATLAS_BEEHIVE_ANIM, .traits = OBSTACLE | STATIC | LINGERS,
     .boosters = BY_FIREBALL | BY_ARROW | BY_LIGHTNING, .burnedBy = byGuns, .covers = HIVE_CELLS},

    {.codes = only(PUZZLE),
     .pack = ATLAS_PUZZLE, .traits = OBSTACLE | STATIC | LINGERS | SPLASHED, .boosters = NO_BOOSTERS,
     .burnedBy = byNothing, .covers = PUZZLE_CELLS},

    {.codes = only(BALL),
     .icon = "clew_ball", .pack = ATLAS_BALL, .traits = FIXED | STATIC | SPLASHED | COLLECTABLE | IRREPLACEABLE,
     .boosters = NO_BOOSTERS, .burnedBy = byNothing},

    {.codes = only(GUN),
     .label = "Gun", .icon = "gun_", .traits = OBSTACLE | SPLASHED, .boosters = BY_FIREBALL | BY_ARROW},

    {.codes = only(GUN_WITCH),
     .pack = ATLAS_WITCH_GUN, .traits = OBSTACLE | SPLASHED | LINGERS,
     .boosters = BY_FIREBALL | BY_ARROW | BY_LIGHTNING},

    {.codes = only(BASKET),
     .label = "Box", .icon = "box", .traits = OBSTACLE | STATIC | NO_BURN | SPLASHED | COVERABLE,
     .boosters = NO_BOOSTERS, .burnedBy = byCrossAndBomb},

    {.codes = {DOOR_BUTTON_1, DOOR_BUTTON_2},
     .pack = ATLAS_MAGIC_BUTTONS_EXPLOSIONS_SPIRAL_FLY, .traits = OBSTACLE | STATIC | NO_BURN | SPLASHED | COVERABLE,
     .boosters = BY_FIREBALL | BY_ARROW | BY_LIGHTNING},
};
// clang-format on

const ElementKind NO_KIND;

} // namespace

bool ElementKind::yieldsTo(int boosterId) const {
    const bool isBooster = boosterId >= BOOSTER_FIREBALL && boosterId <= BOOSTER_LIGHTING;
    return isBooster ? (boosters >> boosterId & 1) != 0 : boosters == NO_KIND.boosters;
}

std::span<const ElementKind> ElementKind::all() {
    return KINDS;
}

const ElementKind* ElementKind::madeBy(int code) {
    for (const ElementKind& kind : KINDS)
        if (code != FRUIT_NONE && code >= kind.codes.first && code <= kind.codes.last)
            return &kind;
    return nullptr;
}

const ElementKind& ElementKind::of(int type) {
    if (const ElementKind* kind = madeBy(type))
        return *kind;
    for (const ElementKind& kind : KINDS)
        if (kind.type == type)
            return kind;
    return NO_KIND;
}

} // namespace game
