#pragma once

#include "core/Prelude.h"

#include <string>
#include <typeinfo>

namespace game {

/// Class names.
struct ObjectUtil {
    /// The name without its namespaces: `treatClassName(typeid(*task))`.
    static std::string treatClassName(const std::type_info& type);
};

} // namespace game
