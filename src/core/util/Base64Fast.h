#pragma once

#include "core/Prelude.h"
#include "engine/base/Bytes.h"

#include <string>
#include <string_view>

namespace game {

/// The Base64 of the game server's envelope. What it cannot decode ends the text, even a
/// blank or a line break.
struct Base64Fast {
    static std::string encode(ByteView bytes);
    static Bytes decode(std::string_view text);
    static std::string encodeString(std::string_view text);
    static std::string decodeToString(std::string_view text);
};

} // namespace game
