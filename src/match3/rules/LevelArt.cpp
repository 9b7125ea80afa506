/*
 * Works out from a level's parameters which art it needs beyond the common packs. `assetNeedsOf`
 * first reads the yes-or-no needs straight from the parameters. It then has `codesOf` gather the
 * codes the level mentions and looks each up in the table of ranges to name the element packs. The
 * level itself is only read.
 */
#include "match3/rules/LevelArt.h"

#include "assets/TesselAtlas.h"
#include "match3/rules/FruitConstants.h"
#include "match3/rules/LevelParams.h"

namespace game {

namespace {

/// The codes of elements, cell effects and goals whose art lies outside the packs that every level loads.
constexpr struct {
    // Both ends belong to the range; a row for a single code names it twice.
    int first;
    int last;
    std::string_view pack;
} ART_OF_CODES[] = {
    {RANK_GRADATION3 + COLOR_GREEN, RANK_GRADATION3 + COLOR_GREEN, TesselAtlas::ATLAS_GRID_ANIM},
    {RANK_GRADATION3 + COLOR_VIOLET, RANK_GRADATION3 + COLOR_VIOLET, TesselAtlas::ATLAS_GRID_ANIM},
    {FRUIT_EFFECT_CHAIN_1, FRUIT_EFFECT_CHAIN_1, TesselAtlas::ATLAS_GRID_ANIM},
    {FRUIT_EFFECT_CHAIN_2, FRUIT_EFFECT_CHAIN_3, TesselAtlas::ATLAS_GRID_ANIM},
    {GUN_WITCH, GUN_WITCH, TesselAtlas::ATLAS_WITCH_GUN},
    {BEE, BEE, TesselAtlas::ATLAS_BEE_ANIMATION},
    {CLOUD_1, CLOUD_2, TesselAtlas::ATLAS_FIELD_CLOUDS_ANIM},
    {CLOUD_3, CLOUD_3, TesselAtlas::ATLAS_FIELD_CLOUDS_ANIM},
    {BEE_HIVE, BEE_HIVE, TesselAtlas::ATLAS_BEEHIVE_ANIM},
    {AMULET_1, AMULET_3, TesselAtlas::ATLAS_AMULET_ANIMATION},
    {FOG, FOG, TesselAtlas::ATLAS_FOG_ANIMATION},
    {RANK_BOMB, RANK_BOMB + COLOR_COUNT, TesselAtlas::ATLAS_BOMBS},
    {RANK_FROG, RANK_FROG + COLOR_COUNT, TesselAtlas::ATLAS_FROGS},
    {FLOWERS, FLOWER_4, TesselAtlas::ATLAS_FLOWERS},
    {BALL, BALL, TesselAtlas::ATLAS_BALL},
    {CHEST, CHEST + COLOR_COUNT, TesselAtlas::ATLAS_CHEST},
    {SPIRIT, SPIRIT + COLOR_COUNT, TesselAtlas::ATLAS_SPIRIT},
    {JEWEL, JEWEL_2_2, TesselAtlas::ATLAS_JEWEL},
    {VOODOO, VOODOO, TesselAtlas::ATLAS_VOODOO},
};

/// The entry of a witch gun names what it places by keys that are codes.
void addWitchGunCodes(const ElementEntry& gun, std::vector<int>& codes) {
    // The value decides whether the key counts: a key with 0 or less is skipped, so it asks for no
    // pack. The key is text and is turned into a number through `Value`.
    for (const Value::Entry& entry : gun.data.entries())
        if (entry.value.toInt() > 0)
            codes.push_back(Value(entry.key).toInt());
}

// Nothing is filtered here: a code may occur several times, and one that fits no row of the table
// simply brings no pack.
std::vector<int> codesOf(const LevelParams& level) {
    std::vector<int> codes;
    for (const Slot slot : ALL_SLOTS)
        codes.push_back(level.fruitsAndCells(slot));
    codes.insert(codes.end(), level.cellEffects.begin(), level.cellEffects.end());
    for (const VictoryParam& goal : level.victory)
        codes.push_back(goal.fruitId);
    codes.insert(codes.end(), level.bossAttackData.begin(), level.bossAttackData.end());
    // Other entries of `elementsConfig` are passed over; only a witch gun's keys are read as
    // codes.
    for (const ElementEntry& entry : level.elementsConfig)
        if (entry.id == GUN_WITCH)
            addWitchGunCodes(entry, codes);
    return codes;
}

} // namespace

LevelAssetNeeds assetNeedsOf(const LevelParams& level) {
    // Bombs and frogs need both a configuration and a number other than 0 in it; a `maxBomb` of 0
    // asks for no bomb art.
    LevelAssetNeeds needs{
        .domino = level.isDominoLevel(),
        .boss = level.isBossLevel(),
        .doors = level.doors.given,
        .ices = level.ices.given,
        .fogs = level.fogs.holds(1),
        .bombs = level.bombsConfig && level.bombsConfig->maxBomb != 0,
        .frogs = level.frogsConfig && level.frogsConfig->min != 0,
        .puzzles = level.hasPuzzles(),
        .maple = level.hasMaple(),
        .coloredClouds = level.hasColoredCloud(),
        .butterflies = level.hasButterfly(),
    };
    // The search does not stop at the first fitting row, and packs are not checked for repeats: a
    // level with both `CLOUD_1` and `CLOUD_3` enters the cloud pack for each of them.
    for (const int code : codesOf(level))
        for (const auto& art : ART_OF_CODES)
            if (code >= art.first && code <= art.last)
                needs.elementPacks.push_back(art.pack);
    return needs;
}

} // namespace game
