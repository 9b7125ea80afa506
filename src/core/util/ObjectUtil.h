#pragma once

#include "core/Prelude.h"

#include <string>
#include <string_view>
#include <typeinfo>

namespace eng {
class Value;
}

namespace game {

/// Class names and copies.
struct ObjectUtil {
    /// The name without its namespaces: `treatClassName(typeid(*task))`.
    static std::string treatClassName(const std::type_info& type);
    /// A text stands for itself.
    static std::string treatClassName(std::string_view name) { return std::string(name); }

    /// A copy that shares nothing with the value.
    static Value copyObject(const Value& value); ///< nothing here calls it
};

} // namespace game
