#include "engine/formats/Checksums.h"

#include "engine/base/Error.h"

#include <array>
#include <openssl/evp.h>
#include <zlib.h>

namespace eng {

std::string md5(ByteView bytes) {
    constexpr std::string_view HEX = "0123456789abcdef";
    std::array<uint8_t, 16> digest;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, EVP_md5(), nullptr))
        throw Error("This system's libcrypto offers no MD5");
    std::string digits;
    for (const uint8_t byte : digest)
        digits += {HEX[byte / 16], HEX[byte % 16]};
    return digits;
}

uint32_t crc32(ByteView bytes) {
    return static_cast<uint32_t>(crc32_z(0, bytes.data(), bytes.size()));
}

} // namespace eng
