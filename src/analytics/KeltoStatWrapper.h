#pragma once

#include "analytics/KeltoStat.h"
#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string>

namespace game {

/// Custom events for our own statistics service, where Stat has no operation for them.
struct KeltoStatWrapper {
    /// As `add2`: none. As `sort`: the next number of a running count.
    static constexpr int NONE = -1;

    /// Without a user it is the player's id on the network.
    static void trackCustom(const std::string& type, const std::string& add, int add2 = NONE, int sort = NONE,
                            const std::string& user = {});
    /// The fields of `extra` that are set go with it.
    static void trackCustomExtended(const std::string& type, const std::string& add, int add2, int sort,
                                    const std::string& user, const Value& extra);
};

} // namespace game
