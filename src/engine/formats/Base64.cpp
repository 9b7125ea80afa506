#include "engine/formats/Base64.h"

#include <array>
#include <openssl/evp.h>

namespace eng {

namespace {

constexpr std::string_view ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr int BITS_A_DIGIT = 6;
constexpr size_t GROUP = 4;
constexpr uint8_t FOREIGN = 0xFF;

constexpr std::array<uint8_t, 256> DIGIT_OF = [] {
    std::array<uint8_t, 256> digits{};
    digits.fill(FOREIGN);
    for (uint8_t digit = 0; digit < ALPHABET.size(); ++digit)
        digits[static_cast<uint8_t>(ALPHABET[digit])] = digit;
    return digits;
}();

} // namespace

std::string base64(ByteView bytes) {
    std::string text((bytes.size() + 2) / 3 * GROUP, '\0');
    EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), bytes.data(), static_cast<int>(bytes.size()));
    return text;
}

Bytes fromBase64(std::string_view text, bool strict) {
    Bytes bytes;
    uint32_t bits = 0;
    int waiting = 0;
    size_t digitsRead = 0;
    for (const char character : text) {
        const uint8_t digit = DIGIT_OF[static_cast<uint8_t>(character)];
        if (digit == FOREIGN) {
            if (strict || (character == '=' && digitsRead % GROUP >= 2))
                break;
            continue;
        }
        ++digitsRead;
        bits = bits << BITS_A_DIGIT | digit;
        waiting += BITS_A_DIGIT;
        if (waiting >= 8) {
            waiting -= 8;
            bytes.push_back(static_cast<uint8_t>(bits >> waiting));
        }
    }
    return bytes;
}

} // namespace eng
