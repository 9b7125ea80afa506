#pragma once

#include "core/Prelude.h"
#include "engine/display/Filter.h"
#include "engine/formats/Value.h"

#include <string_view>
#include <vector>

namespace eng {
class DisplayObject;
}

namespace game {

/// The small steps of building a view.
struct GUIUtil {
    /// Follows child names with "." between them; none as soon as one is missing.
    static DisplayObject* getChildByPath(std::string_view path, DisplayObject* root);
    /// The filters that a text node describes, their lengths multiplied. Throws for an unknown kind.
    static std::vector<Ref<Filter>> constructFilters(const Value& filters, double coefficient);
    /// Changes a skeleton document in place: armatures lose their folders, pictures take the name of their slot.
    static Value convertSkeletonData(const Value& skeleton);
};

} // namespace game
