#include "assets/LevelAssetNeeds.h"

#include "assets/TesselAtlas.h"
#include "core/log/Log.h"

#include <algorithm>
#include <array>

namespace game {

namespace {

using namespace TesselAtlas;

/// Packs that belong together, and what the log says when they are added.
struct PackGroup {
    const char* logTag;
    std::array<std::string_view, 3> packs;
};

constexpr PackGroup FOG = {"FOG_ANIMATION", {ATLAS_FOG_ANIMATION}};
constexpr PackGroup BOMBS = {"BOMBS", {ATLAS_BOMBS}};
constexpr PackGroup FROGS = {"FROGS", {ATLAS_FROGS}};

constexpr std::pair<bool LevelAssetNeeds::*, PackGroup> FEATURE_PACKS[] = {
    {&LevelAssetNeeds::domino, {"Domino", {MATCHS_ICONS_ATLAS_NAME}}},
    {&LevelAssetNeeds::boss,
     {"TYPE_BOSS", {ATLAS_BOSS_MAGIC_ANIMATION, ATLAS_BOSS_SPLASH_ANIMATION, ATLAS_BOSS_SPELL_ANIMATION}}},
    {&LevelAssetNeeds::doors, {"DOOR_EFFECTS", {ATLAS_MAGIC_BUTTONS_EXPLOSIONS_SPIRAL_FLY, FOLDER_DOOR_EFFECTS}}},
    {&LevelAssetNeeds::ices, {"FROST_VINE", {ATLAS_FROST_VINE}}},
    {&LevelAssetNeeds::fogs, FOG},
    {&LevelAssetNeeds::bombs, BOMBS},
    {&LevelAssetNeeds::frogs, FROGS},
    {&LevelAssetNeeds::puzzles, {"PUZZLE", {ATLAS_PUZZLE}}},
    {&LevelAssetNeeds::maple, {"MAPLE", {ATLAS_MAPLE}}},
    {&LevelAssetNeeds::coloredClouds, {"CLOUD_COLORED", {ATLAS_CLOUD_COLORED}}},
    {&LevelAssetNeeds::butterflies, {"BUTTERFLY", {ATLAS_BUTTERFLY}}},
};

/// An element asks for a group by its first pack.
constexpr PackGroup ELEMENT_PACKS[] = {
    {"GRID_ANIM", {ATLAS_GRID_ANIM}},
    {"WITCH_GUN", {ATLAS_WITCH_GUN}},
    {"BEE_ANIMATION", {ATLAS_BEE_ANIMATION}},
    {"CLOUDS_ANIM", {ATLAS_FIELD_CLOUDS_ANIM}},
    {"BEE_ANIMATION, BEEHIVE", {ATLAS_BEEHIVE_ANIM, ATLAS_BEE_ANIMATION}},
    {"AMULET", {ATLAS_AMULET_ANIMATION}},
    FOG,
    BOMBS,
    FROGS,
    {"FLOWERS", {ATLAS_FLOWERS}},
    {"BALL", {ATLAS_BALL}},
    {nullptr, {ATLAS_CHEST}},
    {nullptr, {ATLAS_SPIRIT}},
    {nullptr, {ATLAS_JEWEL}},
    {nullptr, {ATLAS_VOODOO}},
};

PackGroup groupOf(std::string_view elementPack) {
    for (const PackGroup& group : ELEMENT_PACKS)
        if (group.packs.front() == elementPack)
            return group;
    return {nullptr, {elementPack}};
}

void addOnce(std::vector<std::string>& names, const PackGroup& group) {
    const size_t before = names.size();
    for (const std::string_view pack : group.packs)
        if (!pack.empty() && std::find(names.begin(), names.end(), pack) == names.end())
            names.emplace_back(pack);
    if (group.logTag && names.size() > before)
        Log::i("[TesselAssets]::addAssets -", group.logTag);
}

} // namespace

LevelAssetNeeds LevelAssetNeeds::everything() {
    LevelAssetNeeds level;
    for (const auto& [feature, group] : FEATURE_PACKS)
        level.*feature = true;
    for (const PackGroup& group : ELEMENT_PACKS)
        level.elementPacks.push_back(group.packs.front());
    return level;
}

std::vector<std::string> packsOf(const LevelAssetNeeds& level) {
    std::vector<std::string> names;
    for (const auto& [feature, group] : FEATURE_PACKS)
        if (level.*feature)
            addOnce(names, group);
    for (const std::string_view pack : level.elementPacks)
        addOnce(names, groupOf(pack));

    names.insert(names.end(), {ATLAS_BOTTLES_L_T_COLLECTED_NUMBERS, ATLAS_MATCH_L, FOLDER_BOOSTERS});
    for (std::string& name : getGameAtlas())
        names.push_back(std::move(name));
    return names;
}

} // namespace game
