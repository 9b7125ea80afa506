#include "engine/formats/UrlEncoding.h"

#include "engine/formats/FormatError.h"
#include "engine/formats/Unicode.h"
#include "engine/formats/Value.h"

#include <charconv>

namespace eng {

namespace {

bool needsNoEscape(char c) {
    constexpr std::string_view MARKS = "-_.!~*'()";
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || MARKS.find(c) != MARKS.npos;
}

char escapedByte(std::string_view digits) {
    uint8_t byte = 0;
    if (digits.size() != 2 || std::from_chars(digits.begin(), digits.end(), byte, 16).ptr != digits.end())
        throw FormatError("A \"%\" is not followed by two hexadecimal digits");
    return static_cast<char>(byte);
}

} // namespace

std::string encodeComponent(std::string_view text) {
    constexpr std::string_view HEX = "0123456789ABCDEF";
    std::string encoded;
    for (const char character : text) {
        const auto byte = static_cast<uint8_t>(character);
        if (needsNoEscape(character))
            encoded += character;
        else
            encoded += {'%', HEX[byte / 16], HEX[byte % 16]};
    }
    return encoded;
}

std::string decodeComponent(std::string_view text, bool plusIsBlank) {
    std::string decoded;
    for (size_t position = 0; position < text.size(); ++position) {
        if (text[position] == '%') {
            decoded += escapedByte(text.substr(position + 1, 2));
            position += 2;
        } else {
            decoded += plusIsBlank && text[position] == '+' ? ' ' : text[position];
        }
    }
    if (!isValidUtf8(decoded))
        throw FormatError("The escapes do not spell UTF-8");
    return decoded;
}

std::string encodeForm(const Value& fields) {
    std::string form;
    for (const auto& [name, value] : fields.entries())
        if (!value.isUndefined())
            form += (form.empty() ? "" : "&") + encodeComponent(name) + "=" + encodeComponent(value.toText());
    return form;
}

} // namespace eng
