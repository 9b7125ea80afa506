/*
 * Finds the picture for a goal by trying the most specific source first: the icon of a
 * combination, the fireball animation, the table of fixed names, and finally the fruit's own
 * picture. The first match wins, so the order of the steps matters.
 */
#include "level/GoalIcon.h"

#include "assets/TesselAssets.h"
#include "engine/display/Image.h"
#include "match3/animations/FireBallAnimation.h"
#include "match3/board/covers/CellFogEffect.h"
#include "match3/board/covers/CellIceEffect.h"
#include "match3/board/covers/CellMapleEffect.h"
#include "match3/board/fruit/Fruit.h"
#include "match3/elements/amulets/GoldAmulet.h"
#include "match3/elements/bombs/Bomb.h"
#include "match3/elements/butterflies/Butterfly.h"
#include "match3/elements/clouds/ColoredCloud.h"
#include "match3/elements/flowers/Flower.h"
#include "match3/elements/frogs/Frog.h"
#include "match3/elements/jewels/Jewel.h"
#include "match3/elements/puzzle/Puzzle.h"
#include "match3/elements/spirits/SpiritFruit.h"
#include "match3/elements/voodoo/Voodoo.h"
#include "match3/search/Combination.h"

namespace game {

namespace {

/// Goals that no element's own picture shows.
constexpr std::pair<int, std::string_view> ICONS[] = {
    {STAMP, "StampGlory"},
    {ICE_BLOCK, CellIceEffect::QUEST_ICON},
    {AMULET, GoldAmulet::TEXTURE_3},
    {CLOUD, "cloud_2"},
    {COLORED_CLOUD, ColoredCloud::DEFAULT_ICON},
    {FOG, CellFogEffect::IMAGE_NAME},
    {RANK_BOMB, Bomb::DEFAULT_ICON},
    {RANK_FROG, Frog::DEFAULT_ICON},
    {FLOWERS, Flower::DEFAULT_ICON},
    {PUZZLE, Puzzle::DEFAULT_ICON},
    {MAPLE, CellMapleEffect::DEFAULT_ICON},
    {BUTTERFLY, Butterfly::DEFAULT_ICON},
    {SPIRIT, SpiritFruit::DEFAULT_ICON},
    {JEWEL, Jewel::DEFAULT_ICON},
    {VOODOO, Voodoo::DEFAULT_ICON},
};

} // namespace

Ref<DisplayObject> goalIcon(int type, Shape shape) {
    // A shape that has no icon for this type doesn't end the search; it goes on as if there were
    // no shape.
    if (shape != Shape::None)
        if (const Ref<Image> icon = Combination::getIcon(shape, type))
            return icon;
    if (type == FIREBALL) {
        const auto shot = make<FireBallAnimation>();
        // The negative pivot moves the drawing half a cell right and down, so what lies around its
        // origin ends up around the middle of a cell that starts at 0, 0.
        shot->setPivot(-HALF_CELL, -HALF_CELL);
        return shot;
    }
    for (const auto& [goal, picture] : ICONS)
        if (goal == type)
            return TesselAssets::instance().getImage(picture);
    // A type without a row in the table is taken for a fruit, so a new kind of goal needs its row
    // there.
    return Fruit::getFullIcon(type);
}

} // namespace game
