#pragma once

#include "engine/base/Geometry.h"

#include <memory>
#include <unordered_map>

namespace eng {

class DisplayObject;
class Surface;

/// The picture of an object, drawn by itself.
struct Layer {
    std::shared_ptr<Surface> surface; ///< none when there was nothing to draw
    Rect area;                        ///< what it covers of the object's own coordinates
    Point density;                    ///< the pixels for each unit of those that it was drawn for
};

/// What a cached filter has computed, for each of its targets.
class FilterCache : public std::unordered_map<const DisplayObject*, Layer> {};

} // namespace eng
