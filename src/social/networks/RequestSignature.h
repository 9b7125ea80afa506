#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string>
#include <string_view>

namespace game {

/// How the game server and the social networks want a request signed. Neither key nor text is ever logged.
struct RequestSignature {
    /// The MD5 of all "name=value", sorted by 16-bit unit and joined, between `before` and the key.
    static std::string of(const Value& fields, std::string_view key, std::string_view before = {});
    /// A list is its items with commas between them, any object "[object Object]", null "null".
    static std::string textOf(const Value& value);
};

} // namespace game
