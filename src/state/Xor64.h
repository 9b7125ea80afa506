#pragma once

#include <string>
#include <string_view>

namespace game {

/// The scrambling of the local stores. It keeps a save from being edited by hand; it is no encryption.
struct Xor64 {
    /// Each 16-bit unit of the text XOR-ed with the unit of the repeated key. The result may hold NUL.
    static std::string xorText(std::string_view text, std::string_view key);
    /// The Base64 of that, and back.
    static std::string encode(std::string_view text, std::string_view key);
    static std::string decode(std::string_view base64, std::string_view key);
};

} // namespace game
