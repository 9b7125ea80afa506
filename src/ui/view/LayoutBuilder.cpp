#include "ui/view/LayoutBuilder.h"

#include "assets/AssetStores.h"
#include "core/log/TraceLog.h"
#include "engine/base/RunState.h"
#include "engine/display/Image.h"
#include "engine/formats/Numbers.h"
#include "engine/formats/Unicode.h"
#include "engine/text/TextField.h"
#include "ui/view/GUIConstructor.h"
#include "ui/view/GUIUtil.h"

#include <numbers>

namespace game {
namespace {

constexpr std::string_view CONTAINER_CLASS = "gui::Container";
constexpr std::string_view GROUP_CLASS = "layout::Group"; ///< has no picture by design
constexpr std::string_view HIT_AREA_NAME = "actionZone";

/// All placeholders share it.
struct EmptyTexture {
    Ref<Texture> texture = makeTexture(8, 8, 0);
};

bool isContainer(const Value& node) {
    return node["cn"].asText() == CONTAINER_CLASS;
}

bool takesMatrix(const Value& node) {
    return node.has("m") && !isContainer(node);
}

void applyMatrix(DisplayObject& object, const Value& m) {
    const double a = m["a"].toNumber(), b = m["b"].toNumber(), c = m["c"].toNumber(), d = m["d"].toNumber();
    if (a != 1 || b != 0 || c != 0 || d != 1)
        object.setMatrix({a, b, c, d, 0, 0});
}

} // namespace

void LayoutBuilder::fill(Sprite& target, const Value& node, const std::string& viewName,
                         std::optional<Point> spread) const {
    const std::string name = node["name"].toText();
    target.setName(name);
    if (name != viewName) {
        if (Ref<Texture> texture = textureOf(name))
            target.add(make<Image>(std::move(texture)));
        else if (node["cn"].asText() != GROUP_CLASS && !isContainer(node))
            TraceLog::warn2(GUIConstructor::LOG, "(createElement) no texture", name, "in view", viewName);
    }
    addChildren(target, node, spread);
}

void LayoutBuilder::addChildren(Sprite& target, const Value& parent, std::optional<Point> spread) const {
    for (const Value& node : parent["c"].items()) {
        if (node.isNone())
            break;
        const Ref<DisplayObject> child = node.has("fontName") ? makeText(node) : Ref<DisplayObject>(makeSprite(node));
        child->setName(node["name"].toText());
        if (takesMatrix(node))
            applyMatrix(*child, node["m"]);
        const Point place = placeOf(node, parent);
        child->setPosition(spread ? spreadPlace(place, node, parent, *spread) : place);
        target.add(child);
        if (Sprite* sprite = child->asSprite())
            addChildren(*sprite, node, std::nullopt);
    }
}

Ref<DisplayObject> LayoutBuilder::makeText(Value node) const {
    const auto field = make<TextField>(pixels(node["width"]), pixels(node["height"]), node["text"].toText(),
                                       std::string(trimmed(node["fontName"].asText())), pixels(node["fontSize"]),
                                       node["textColor"].toInt(), true);
    field->setHAlign(node["hAlign"].asText());
    field->setTouchable(false);
    field->setAutoScale(true);
    field->setRotation(node["r"].toNumber() * std::numbers::pi / 180);
    node.remove("m"); // its box has the size already
    if (!node["filters"].empty())
        field->setFilters(GUIUtil::constructFilters(node["filters"], _k));
    return field;
}

Ref<Sprite> LayoutBuilder::makeSprite(const Value& node) const {
    const auto sprite = make<Sprite>();
    if (isContainer(node) || node["name"].asText() == HIT_AREA_NAME) {
        const auto area = make<Image>(runState<EmptyTexture>().texture);
        area->setWidth(pixels(node["width"]));
        area->setHeight(pixels(node["height"]));
        sprite->add(area);
    } else if (Ref<Texture> texture = textureOf(node["name"].toText())) {
        sprite->add(make<Image>(std::move(texture)));
    }
    return sprite;
}

Ref<Texture> LayoutBuilder::textureOf(const std::string& name) const {
    Ref<Texture> texture = _assets.getTexture(name);
    return texture || !_commonAtlas ? texture : _commonAtlas->get(name);
}

Point LayoutBuilder::placeOf(const Value& node, const Value& parent) const {
    const auto along = [&](std::string_view percent, std::string_view side) {
        return roundHalfUp(node[percent].toNumber() * (parent[side].toNumber() * _k) / 100);
    };
    return {along("x", "width"), along("y", "height")};
}

/// A small node keeps to the edge that it is near; a large one stays in the middle.
Point LayoutBuilder::spreadPlace(Point place, const Value& node, const Value& parent, Point spread) const {
    const auto along = [&](double from, double factor, std::string_view percent, std::string_view side,
                           std::string_view scale) {
        const double size = node[side].toNumber();
        const double anchor = size >= parent[side].toNumber() / 2 ? 0.5 : node[percent].toNumber() / 100;
        double offset = roundHalfUp((factor - 1) * size * _k * anchor);
        if (takesMatrix(node))
            offset = toInt32(offset * std::max(0.0, node["m"][scale].toNumber()));
        return roundHalfUp(from * factor + offset);
    };
    return {along(place.x, spread.x, "x", "width", "a"), along(place.y, spread.y, "y", "height", "d")};
}

double LayoutBuilder::pixels(const Value& length) const {
    return roundHalfUp(length.toNumber() * _k);
}

} // namespace game
