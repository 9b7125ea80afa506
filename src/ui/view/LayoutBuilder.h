#pragma once

#include "core/Prelude.h"
#include "engine/base/Geometry.h"
#include "engine/display/Sprite.h"
#include "engine/formats/Value.h"
#include "engine/graphics/Atlas.h"

#include <optional>
#include <string>

namespace game {

class AssetStores;

/// One build of GUIConstructor: makes and places the display objects of layout nodes.
class LayoutBuilder {
public:
    /// `coefficient` multiplies every length. Pictures that the assets lack come from the atlas, if there is one.
    LayoutBuilder(const AssetStores& assets, const Atlas* commonAtlas, double coefficient)
        : _assets(assets), _commonAtlas(commonAtlas), _k(coefficient) {}

    /// Gives the target the node's name, picture and children. With `spread` the first level is fluid: it moves apart
    /// by these factors.
    void fill(Sprite& target, const Value& node, const std::string& viewName, std::optional<Point> spread = {}) const;
    /// Where a node lies in its parent, in whole pixels.
    Point placeOf(const Value& node, const Value& parent) const;

private:
    void addChildren(Sprite& target, const Value& parent, std::optional<Point> spread) const;
    Ref<DisplayObject> makeText(Value node) const;
    Ref<Sprite> makeSprite(const Value& node) const;
    Ref<Texture> textureOf(const std::string& name) const;
    Point spreadPlace(Point place, const Value& node, const Value& parent, Point spread) const;
    double pixels(const Value& length) const;

    const AssetStores& _assets;
    const Atlas* _commonAtlas;
    double _k;
};

} // namespace game
