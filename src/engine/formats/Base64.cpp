#include "engine/formats/Base64.h"

#include <array>

namespace eng {

namespace {

constexpr std::string_view ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr int BITS_A_DIGIT = 6;
constexpr uint32_t DIGIT_MASK = 63;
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
    std::string text;
    uint32_t bits = 0;
    int waiting = 0;
    for (const uint8_t byte : bytes) {
        bits = bits << 8 | byte;
        for (waiting += 8; waiting >= BITS_A_DIGIT; waiting -= BITS_A_DIGIT)
            text += ALPHABET[bits >> (waiting - BITS_A_DIGIT) & DIGIT_MASK];
    }
    if (waiting > 0)
        text += ALPHABET[bits << (BITS_A_DIGIT - waiting) & DIGIT_MASK];
    return text.append((GROUP - text.size() % GROUP) % GROUP, '=');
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
