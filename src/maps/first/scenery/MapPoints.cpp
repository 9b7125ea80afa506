#include "maps/first/scenery/MapPoints.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "engine/formats/Numbers.h"

namespace game {
namespace {

Point translationOf(const Value& node) {
    return {node["m"]["tx"].toNumber(), node["m"]["ty"].toNumber()};
}

} // namespace

Point cut(Point point) {
    return {double(toInt32(point.x)), double(toInt32(point.y))};
}

double MapPoints::scaleCoef() {
    return TesselAssets::getConstructorArtScale();
}

Point MapPoints::originOf(const Value& layout) {
    return translationOf(layout) * scaleCoef();
}

Value MapPoints::find(std::string_view name) const {
    for (const Value& node : _layout["c"].items())
        if (node["name"].asText() == name)
            return node;
    return {};
}

Value MapPoints::getPointConfig(const std::string& name) const {
    const Value node = find("Point_" + name).copy();
    if (node.isNone())
        Log::w("[MapLocation]", "Point_" + name + "not found");
    else if (Value size = node["c"][2]; size.isObject())
        for (const char* side : {"width", "height"})
            size.set(side, size[side].toNumber() * scaleCoef());
    return node;
}

Point MapPoints::placeOf(const Value& node, double drop) const {
    return (translationOf(_layout) + translationOf(node) + Point{0, drop}) * scaleCoef();
}

std::vector<MapPoints::Anchor> MapPoints::decayAnchors(int location) const {
    if (_layout.isNone())
        Log::e("[Map]::getAnimPoint - ERROR: ", location, "HZ");
    const std::string prefix = "Container_" + std::to_string(location) + "_";
    std::vector<Anchor> anchors;
    for (const Value& node : _layout["c"].items()) {
        const std::string name = node["name"].asText();
        if (const size_t at = name.find(prefix); at != std::string::npos)
            anchors.push_back({name.substr(at + prefix.size()), placeOf(node)});
    }
    return anchors;
}

std::vector<Point> MapPoints::perches() const {
    std::vector<Point> perches;
    for (const Value& node : _layout["c"].items())
        if (const Value name = node["name"];
            name.asText().starts_with("WitchContainer") || name.asText() == "WitchHomeLocContainer")
            perches.push_back(cut(placeOf(node)));
    return perches;
}

std::optional<Point> MapPoints::homeCenter() const {
    const Value node = find("HomeLocCenterContainer");
    return node.isNone() ? std::nullopt : std::optional(cut(placeOf(node)));
}

} // namespace game
