#pragma once

#include "core/Prelude.h"
#include "engine/base/Geometry.h"
#include "engine/formats/Value.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

/// The layout "Points", which says where things stand on the first world's map. Without the layout nothing is found.
/// Every place that it gives is in the map's coordinates, fitted to the art.
class MapPoints {
public:
    /// Where a sign of decay stands; its name tells which.
    struct Anchor {
        std::string name;
        Point place;
    };

    /// What all lengths of the map's layouts are multiplied by.
    static double scaleCoef();
    /// Where a whole layout lies on the map.
    static Point originOf(const Value& layout);

    MapPoints() = default;
    explicit MapPoints(Value layout) : _layout(std::move(layout)) {}

    // Buttons.
    /// A copy of the node "Point_<name>" with its size fitted to the art; undefined, with a warning, without one.
    Value getPointConfig(const std::string& name) const;
    /// `drop` is added to the node's y, in the layout's pixels.
    Point placeOf(const Value& node, double drop = 0) const;

    std::vector<Anchor> decayAnchors(int location) const;
    /// Where the witch may rest, in the layout's order.
    std::vector<Point> perches() const;
    std::optional<Point> homeCenter() const;

private:
    Value find(std::string_view name) const;

    Value _layout;
};

/// Both coordinates cut to whole pixels.
Point cut(Point point);

} // namespace game
