#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string_view>

namespace game {

/// The plain local stores, which are not scrambled and share nothing with SharedManager's of the same name. What is
/// set reaches the disk with `flushData`, in the background, or at the end of the run.
class SharedObjectModel {
public:
    SharedObjectModel() = delete;

    static Value getSetting(std::string_view store, std::string_view field, const Value& defaultValue = nullptr);
    static void setSetting(std::string_view store, std::string_view field, const Value& value);
    static bool hasData(std::string_view store, std::string_view field);
    /// The live fields. When the store cannot be opened, an object that nobody keeps.
    static Value getSharedObjectData(std::string_view store);

    // Without a name: every store that this run has opened.
    static void flushData(std::string_view store = {});
    static void clear(std::string_view store = {});
};

} // namespace game
