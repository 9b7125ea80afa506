#include "engine/formats/Unicode.h"

#include <cstdint>

namespace eng {

namespace {

constexpr char32_t FIRST_HIGH_SURROGATE = 0xD800;
constexpr char32_t FIRST_LOW_SURROGATE = 0xDC00;
constexpr char32_t LAST_SURROGATE = 0xDFFF;
constexpr char32_t FIRST_BEYOND_BASIC_PLANE = 0x10000;
constexpr char32_t LAST_CHARACTER = 0x10FFFF;

/// The sequences of UTF-8, by the number of bytes that follow the first.
struct Sequence {
    uint8_t mark;
    uint8_t markMask;
    char32_t smallest;
};
constexpr Sequence SEQUENCES[] = {{0x00, 0x80, 0}, {0xC0, 0xE0, 0x80}, {0xE0, 0xF0, 0x800}, {0xF0, 0xF8, 0x10000}};

/// Capitals from `first` to `last`, every `step`-th; the small letter lies `offset` away.
struct CaseRange {
    char32_t first;
    char32_t last;
    int offset;
    unsigned step = 1;

    bool holds(char32_t capital) const { return capital >= first && capital <= last && (capital - first) % step == 0; }
};
constexpr CaseRange CASE_RANGES[] = {
    {U'A', U'Z', 32},   {U'À', U'Ö', 32},   {U'Ø', U'Þ', 32},   {U'А', U'Я', 32},    {U'Ѐ', U'Џ', 80},
    {U'Ā', U'Į', 1, 2}, {U'Ĳ', U'Ķ', 1, 2}, {U'Ĺ', U'Ň', 1, 2}, {U'Ŋ', U'Ŷ', 1, 2},  {U'Ź', U'Ž', 1, 2},
    {U'Ÿ', U'Ÿ', -121}, {U'Ґ', U'Ҿ', 1, 2}, {U'Ａ', U'Ｚ', 32}, {U'ẞ', U'ẞ', -7615},
};

bool isCharacter(char32_t code) {
    return code <= LAST_CHARACTER && (code < FIRST_HIGH_SURROGATE || code > LAST_SURROGATE);
}

char32_t toLower(char32_t character) {
    for (const CaseRange& range : CASE_RANGES)
        if (range.holds(character))
            return character + static_cast<char32_t>(range.offset);
    return character;
}

char32_t toUpper(char32_t character) {
    for (const CaseRange& range : CASE_RANGES)
        if (const char32_t capital = character - static_cast<char32_t>(range.offset); range.holds(capital))
            return capital;
    return character;
}

/// A number that sorts characters as their 16-bit units do: surrogate pairs come before U+E000.
char32_t utf16Rank(char32_t character) {
    return character > LAST_SURROGATE && character < FIRST_BEYOND_BASIC_PLANE ? character + LAST_CHARACTER : character;
}

int compareBy(char32_t (*rank)(char32_t), std::string_view a, std::string_view b) {
    size_t inA = 0;
    size_t inB = 0;
    while (inA < a.size() && inB < b.size()) {
        const char32_t ofA = rank(nextCharacter(a, inA));
        const char32_t ofB = rank(nextCharacter(b, inB));
        if (ofA != ofB)
            return ofA < ofB ? -1 : 1;
    }
    return (inA < a.size()) - (inB < b.size());
}

} // namespace

char32_t nextCharacter(std::string_view text, size_t& position) {
    const auto first = static_cast<uint8_t>(text[position++]);
    size_t following = 0;
    while ((first & SEQUENCES[following].markMask) != SEQUENCES[following].mark)
        if (++following == std::size(SEQUENCES))
            return REPLACEMENT_CHARACTER;
    if (following > text.size() - position)
        return REPLACEMENT_CHARACTER;

    char32_t code = first & ~SEQUENCES[following].markMask;
    for (const char byte : text.substr(position, following)) {
        if ((byte & 0xC0) != 0x80)
            return REPLACEMENT_CHARACTER;
        code = code << 6 | (byte & 0x3F);
    }
    if (code < SEQUENCES[following].smallest || !isCharacter(code))
        return REPLACEMENT_CHARACTER;
    position += following;
    return code;
}

void appendCharacter(std::string& text, char32_t character) {
    if (!isCharacter(character))
        character = REPLACEMENT_CHARACTER;
    size_t following = std::size(SEQUENCES) - 1;
    while (character < SEQUENCES[following].smallest)
        --following;
    text += static_cast<char>(SEQUENCES[following].mark | character >> 6 * following);
    while (following-- > 0)
        text += static_cast<char>(0x80 | (character >> 6 * following & 0x3F));
}

bool isValidUtf8(std::string_view text) {
    for (size_t position = 0; position < text.size();) {
        const size_t start = position;
        // A fault takes one byte, where a real U+FFFD takes three.
        if (static_cast<uint8_t>(text[position]) < 0x80)
            ++position;
        else if (nextCharacter(text, position) == REPLACEMENT_CHARACTER && position == start + 1)
            return false;
    }
    return true;
}

std::u16string toUtf16(std::string_view text) {
    std::u16string units;
    for (const char32_t character : toUtf32(text)) {
        if (character < FIRST_BEYOND_BASIC_PLANE) {
            units += static_cast<char16_t>(character);
        } else {
            const char32_t beyond = character - FIRST_BEYOND_BASIC_PLANE;
            units += static_cast<char16_t>(FIRST_HIGH_SURROGATE + (beyond >> 10));
            units += static_cast<char16_t>(FIRST_LOW_SURROGATE + (beyond & 0x3FF));
        }
    }
    return units;
}

std::string fromUtf16(std::u16string_view units) {
    const auto isOfKind = [&](size_t index, char32_t first) {
        return index < units.size() && (units[index] & 0xFC00) == first;
    };
    std::string text;
    for (size_t index = 0; index < units.size(); ++index) {
        char32_t character = units[index];
        if (isOfKind(index, FIRST_HIGH_SURROGATE) && isOfKind(index + 1, FIRST_LOW_SURROGATE))
            character = FIRST_BEYOND_BASIC_PLANE + ((character & 0x3FF) << 10 | (units[++index] & 0x3FF));
        appendCharacter(text, character);
    }
    return text;
}

std::u32string toUtf32(std::string_view text) {
    std::u32string characters;
    for (size_t position = 0; position < text.size();)
        characters += nextCharacter(text, position);
    return characters;
}

std::string fromUtf32(std::u32string_view characters) {
    std::string text;
    for (const char32_t character : characters)
        appendCharacter(text, character);
    return text;
}

size_t utf16Length(std::string_view text) {
    size_t length = 0;
    for (size_t position = 0; position < text.size();)
        length += nextCharacter(text, position) < FIRST_BEYOND_BASIC_PLANE ? 1 : 2;
    return length;
}

std::string upper(std::string_view text) {
    std::string result;
    for (const char32_t character : toUtf32(text)) {
        if (character == U'ß')
            result += "SS";
        else
            appendCharacter(result, toUpper(character));
    }
    return result;
}

std::string lower(std::string_view text) {
    std::string result;
    for (size_t position = 0; position < text.size();)
        appendCharacter(result, toLower(nextCharacter(text, position)));
    return result;
}

int compareNoCase(std::string_view a, std::string_view b) {
    return compareBy([](char32_t character) { return utf16Rank(toLower(character)); }, a, b);
}

int compareUtf16(std::string_view a, std::string_view b) {
    return compareBy(utf16Rank, a, b);
}

std::string_view trimmed(std::string_view text) {
    const auto isBlank = [](char character) { return character == ' ' || (character >= '\t' && character <= '\r'); };
    while (!text.empty() && isBlank(text.front()))
        text.remove_prefix(1);
    while (!text.empty() && isBlank(text.back()))
        text.remove_suffix(1);
    return text;
}

} // namespace eng
