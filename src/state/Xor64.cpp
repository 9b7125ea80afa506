/*
 * XOR-s text with a repeated key in UTF-16 units and wraps the result in Base64; a second XOR with
 * the same key undoes the first, so decoding runs the steps backwards.
 */
#include "state/Xor64.h"

#include "engine/formats/Unicode.h"
#include "state/Base64.h"

namespace game {

std::string Xor64::xorText(std::string_view text, std::string_view key) {
    const std::u16string mask = toUtf16(key);
    std::u16string units = toUtf16(text);
    // An empty key leaves the text unchanged, and the check keeps the modulo from dividing by
    // zero.
    for (size_t index = 0; !mask.empty() && index < units.size(); ++index)
        units[index] ^= mask[index % mask.size()];
    return fromUtf16(units);
}

std::string Xor64::encode(std::string_view text, std::string_view key) {
    return Base64::encode(xorText(text, key));
}

std::string Xor64::decode(std::string_view base64, std::string_view key) {
    return xorText(asText(Base64::decode(base64)), key);
}

} // namespace game
