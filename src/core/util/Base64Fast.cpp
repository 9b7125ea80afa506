#include "core/util/Base64Fast.h"

#include "engine/formats/Base64.h"

namespace game {

std::string Base64Fast::encode(ByteView bytes) {
    return base64(bytes);
}

Bytes Base64Fast::decode(std::string_view text) {
    return fromBase64(text, /*strict=*/true);
}

std::string Base64Fast::encodeString(std::string_view text) {
    return encode(text);
}

std::string Base64Fast::decodeToString(std::string_view text) {
    return std::string(asText(decode(text)));
}

} // namespace game
