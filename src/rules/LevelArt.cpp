#include "rules/LevelArt.h"

#include "assets/TesselAtlas.h"
#include "rules/ElementKind.h"
#include "rules/LevelParams.h"

namespace game {

namespace {

/// An element's pack is in its kind's row. The other codes are those of cell effects and of the amulets' goal.
std::string_view packOf(int code) {
    if (isChainCode(code) || isOneOf(code, RANK_GRADATION3 + COLOR_GREEN, RANK_GRADATION3 + COLOR_VIOLET))
        return TesselAtlas::ATLAS_GRID_ANIM;
    if (isTypeMaple(code))
        return TesselAtlas::ATLAS_MAPLE;
    if (code == FOG)
        return TesselAtlas::ATLAS_FOG_ANIMATION;
    return ElementKind::of(code == AMULET ? AMULET_1 : code).pack;
}

/// What enters during play need not be a goal, and must be seen all the same.
void addEnteringCodes(const LevelParams& level, std::vector<int>& codes) {
    constexpr std::pair<int, int> SPAWNED[] = {
        {SPAWN_CHEST, CHEST}, {SPAWN_SPIRIT, SPIRIT}, {SPAWN_SPIRIT_RAND, SPIRIT}, {SPAWN_VOODOO, VOODOO}};
    for (const int type : level.getColors())
        codes.push_back(type);
    for (const auto& [spawn, type] : SPAWNED)
        if (level.spawns.holds(spawn))
            codes.push_back(type);
    if (level.voodooSpawns.holds(1))
        codes.push_back(VOODOO);
}

/// The entry of a witch gun names what it places by keys that are codes.
void addWitchGunCodes(const ElementEntry& gun, std::vector<int>& codes) {
    for (const Value::Entry& entry : gun.data.entries())
        if (entry.value.toInt() > 0)
            codes.push_back(Value(entry.key).toInt());
}

std::vector<int> codesOf(const LevelParams& level) {
    std::vector<int> codes;
    for (const Slot slot : ALL_SLOTS)
        codes.push_back(level.fruitsAndCells(slot));
    codes.insert(codes.end(), level.cellEffects.begin(), level.cellEffects.end());
    for (const VictoryParam& goal : level.victory)
        codes.push_back(goal.fruitId);
    codes.insert(codes.end(), level.bossAttackData.begin(), level.bossAttackData.end());
    for (const ElementEntry& entry : level.elementsConfig)
        if (entry.id == GUN_WITCH)
            addWitchGunCodes(entry, codes);
    addEnteringCodes(level, codes);
    return codes;
}

} // namespace

LevelAssetNeeds assetNeedsOf(const LevelParams& level) {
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
    for (const int code : codesOf(level))
        if (const std::string_view pack = packOf(code); !pack.empty())
            needs.elementPacks.push_back(pack);
    return needs;
}

} // namespace game
