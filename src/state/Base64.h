#pragma once

#include "core/Prelude.h"
#include "engine/formats/Base64.h"

namespace game {

/// The Base64 of the local stores. Unlike Base64Fast, decoding skips what is not of the alphabet.
struct Base64 {
    static std::string encode(ByteView bytes) { return base64(bytes); }
    static Bytes decode(std::string_view text) { return fromBase64(text); }
};

} // namespace game
