#include "match3/search/Combination.h"

#include "assets/TesselAssets.h"
#include "assets/TesselAtlas.h"
#include "core/log/Log.h"
#include "engine/display/Image.h"
#include "engine/graphics/Atlas.h"
#include "match3/search/CombinationPattern.h"

#include <algorithm>

namespace game {

Combination::Combination(const CombinationPattern& pattern, Slot corner, int matchColor)
    : color(matchColor), type(pattern.shape), shape(pattern.shape), transformPoint(corner + pattern.transformPoint),
      generatedItemPos(transformPoint) {
    if (type == Shape::Line4)
        shape = pattern.width > pattern.height ? Shape::Line4H : Shape::Line4V;
    for (GridPoint offset : pattern.coordinates())
        cellsCoordinates.push_back(corner + offset);
    for (const CombinationPattern::Arm& arm : pattern.usedArms()) {
        const Slot first = corner + arm.first, last = corner + arm.last;
        const Direction along = getDirection(first, last);
        for (Slot end : {first + -along, last + along})
            if (end)
                cellsCoordinatesElements.push_back(end);
    }
}

Ref<Image> Combination::getIcon(Shape shape, int type) {
    constexpr std::string_view WORDS[] = {"", "red_", "white_", "yellow_", "green_", "blue_", "violet_"};
    constexpr std::string_view PREFIX = "Combo";
    const int color = colorFromType(type);
    const std::string_view form = shape == Shape::None ? "" : shapeName(shape).substr(PREFIX.size());
    const std::string name = concat("match_", WORDS[color], form);
    if (color != COLOR_NONE)
        Log::i("[Combination]::getIcon  - " + name);

    Atlas* icons = TesselAssets::instance().getAtlas(TesselAtlas::MATCHS_ICONS_ATLAS_NAME);
    if (const Ref<Texture> texture = icons ? icons->get(name) : nullptr)
        return make<Image>(texture);
    Log::w("[Combination]::getIcon - texture", name, "not found");
    return nullptr;
}

bool Combination::contains(Slot slot) const {
    return std::find(cellsCoordinates.begin(), cellsCoordinates.end(), slot) != cellsCoordinates.end();
}

std::vector<Slot> Combination::adjacentCellsCoordinates() const {
    std::vector<Slot> adjacent;
    for (Slot cell : cellsCoordinates)
        for (Direction way : {NEAR_RIGHT, NEAR_BOTTOM, NEAR_LEFT, NEAR_TOP})
            if (const Slot slot = cell + way; slot && !contains(slot))
                adjacent.push_back(slot);
    return adjacent;
}

std::string Combination::toString() const {
    std::string text = concat("Combination ", shapeName(type));
    for (Slot slot : cellsCoordinates)
        text += " " + slot.toString();
    return text;
}

} // namespace game
