#pragma once

#include "core/Prelude.h"
#include "engine/display/Image.h"
#include "engine/display/Sprite.h"
#include "engine/formats/Value.h"

#include <string>

namespace game {

/// One day's cell of the daily bonus. All that it adds or starts ends with the cell's node.
class DailyItem {
public:
    /// `prize` is {type, id, count}; without one the cell stays empty.
    DailyItem(Sprite& cell, int currentDay, int day, const Value& prize);

    /// Today's cell comes to the front and lights up, while its check mark flies in from a point of the stage.
    void animateDailyItem(Point start);

    // Its prize.
    /// "coins", "booster" or "resource"
    std::string itemType() const { return _prize["type"].toText(); }
    int itemCount() const { return _prize["count"].toInt(); }
    /// Of the booster or the craft item.
    Value itemId() const { return _prize["id"]; }
    /// None when there is no picture of the prize.
    Image* icon() const { return _icon; }

private:
    Ref<Texture> picture(int day) const;

    Ref<Sprite> _cell;
    Value _prize;
    Ref<Image> _icon;
};

} // namespace game
