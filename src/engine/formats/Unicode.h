#pragma once

#include <string>
#include <string_view>

// Texts are UTF-8 everywhere. Whatever is not, a stray byte or a lone surrogate, reads as U+FFFD.
namespace eng {

constexpr char32_t REPLACEMENT_CHARACTER = 0xFFFD;

// Character by character.
/// The character that begins at `position`, which must lie inside the text and is moved behind it.
char32_t nextCharacter(std::string_view text, size_t& position);
void appendCharacter(std::string& text, char32_t character);
bool isValidUtf8(std::string_view text);

// Other encodings.
std::u16string toUtf16(std::string_view text);
std::string fromUtf16(std::u16string_view units);
std::u32string toUtf32(std::string_view text);
std::string fromUtf32(std::u32string_view characters);
size_t utf16Length(std::string_view text);

// Case, for Latin and Cyrillic letters. The upper case of "ß" is "SS".
std::string upper(std::string_view text);
std::string lower(std::string_view text);

// Order: below 0 when `a` comes first, 0 when they are equal.
int compareNoCase(std::string_view a, std::string_view b);
int compareUtf16(std::string_view a, std::string_view b);

/// Without the blanks, tabs and line breaks at both ends.
std::string_view trimmed(std::string_view text);

} // namespace eng
