#include "level/GoalIcon.h"

#include "assets/TesselAssets.h"
#include "engine/display/Image.h"
#include "match3/animations/goals/FireBallAnimation.h"
#include "match3/elements/Fruit.h"
#include "match3/search/Combination.h"

namespace game {

namespace {

/// Goals that no element's own picture shows.
constexpr std::pair<int, std::string_view> ICONS[] = {
    {STAMP, "StampGlory"},
    {ICE_BLOCK, "flower_icon"},
    {AMULET, "AmuletThree"},
    {CLOUD, "cloud_2"},
    {COLORED_CLOUD, "cloud_colour"},
    {FOG, "Fog"},
    {RANK_BOMB, "bomb_all"},
    {RANK_FROG, "frog_all"},
    {FLOWERS, "stoneflower_05"},
    {PUZZLE, "Mosaic_counter"},
    {MAPLE, "Leaf_1"},
    {BUTTERFLY, "butterfly"},
    {SPIRIT, "spirit_all"},
    {JEWEL, "Treasure"},
    {VOODOO, "doll"},
};

} // namespace

Ref<DisplayObject> goalIcon(int type, Shape shape) {
    if (shape != Shape::None)
        if (const Ref<Image> icon = Combination::getIcon(shape, type))
            return icon;
    if (type == FIREBALL) {
        const auto shot = make<FireBallAnimation>();
        shot->setPivot(-HALF_CELL, -HALF_CELL);
        return shot;
    }
    for (const auto& [goal, picture] : ICONS)
        if (goal == type)
            return TesselAssets::instance().getImage(picture);
    return Fruit::getFullIcon(type);
}

} // namespace game
