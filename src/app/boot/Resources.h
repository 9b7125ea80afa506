#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/formats/Value.h"

#include <functional>
#include <string>

namespace game {

/// Lets the loader make its view and the application object without knowing their classes, and keeps the
/// configuration document for both.
struct Resources {
    using Factory = std::function<Ref<Object>()>;

    /// Replaces a class of the same name.
    static void add(const std::string& name, Factory factory);
    /// Throws for a name that nobody has added.
    static Factory get(const std::string& name);

    static Value configDataObject();
    static void setConfigDataObject(Value document);
};

} // namespace game
