#pragma once

#include "social/networks/SocApiNetwork.h"

#include <functional>
#include <string>
#include <string_view>

namespace game {

/// Which adapter serves which network code. The adapters of this room stand in the table in SocialAdapters.cpp; one
/// that needs a higher room, or stands in for a network in a test, is added.
struct SocialAdapters {
    using Factory = std::function<Ref<SocApiNetwork>(const Value& params)>;

    /// Replaces the factory that the code had.
    static void add(const std::string& code, Factory factory);
    static bool has(std::string_view code);
    /// None for a code without an adapter. `params` are those of `OxaSocApi::init`.
    static Ref<SocApiNetwork> create(std::string_view code, const Value& params);
};

} // namespace game
