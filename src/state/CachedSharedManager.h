#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string_view>

namespace game {

/// A cache over SharedManager for stores that are touched often: it reads them once, and writes them on the turn after
/// a change. It does not see what is written through SharedManager itself.
class CachedSharedManager {
public:
    CachedSharedManager() = delete;

    // Reading.
    /// Always the same object. Changing it writes nothing.
    static Value getData(std::string_view store);
    static Value getSetting(std::string_view store, std::string_view field) { return getData(store)[field]; }
    static bool hasSetting(std::string_view store, std::string_view field) { return getData(store).has(field); }

    // Writing. A read sees the new value at once.
    static void setSetting(std::string_view store, std::string_view field, const Value& value);
    static void setData(std::string_view store, const Value& fields);

    /// For when no other turn may come: writes all that waits, and until the next turn every write at once.
    static void forceFlushShared();
};

} // namespace game
