#include "engine/text/detail/LineBreaks.h"

#include <string_view>

namespace eng {
namespace {

// Japanese never begins a line with a closing mark or a small kana, and never ends one with an opening mark.
constexpr std::u32string_view NEVER_FIRST =
    U"、。，．・：；？！）］｝」』】〉》〕ー〜…々ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮ,.:;!?)]}%";
constexpr std::u32string_view NEVER_LAST = U"（［｛「『【〈《〔([{";

constexpr std::u32string_view PHRASE_ENDS = U"、。，．！？…）」』】";
constexpr std::u32string_view PREFIXES = U"おご";

/// Kanji, kana and their full-width marks: writing without blanks.
bool isIdeograph(char32_t c) {
    return (c >= 0x2E80 && c <= 0x9FFF) || (c >= 0xF900 && c <= 0xFAFF) || (c >= 0xFF00 && c <= 0xFF9F) ||
           (c >= 0x20000 && c <= 0x3FFFF);
}

/// Particles and endings are written in it, and a phrase ends with one.
bool isHiragana(char32_t c) {
    return c >= 0x3041 && c <= 0x309F;
}

} // namespace

bool isBlank(char32_t character) {
    return character == U' ' || character == U'\t' || character == U'\u3000' || character == U'\u200B';
}

bool mayBreakBetween(char32_t before, char32_t after) {
    if (isBlank(after))
        return false;
    if (isBlank(before))
        return true;
    return (isIdeograph(before) || isIdeograph(after)) && NEVER_FIRST.find(after) == NEVER_FIRST.npos &&
           NEVER_LAST.find(before) == NEVER_LAST.npos;
}

bool beginsPhrase(char32_t before, char32_t after) {
    if (!isIdeograph(before) || PHRASE_ENDS.find(before) != PHRASE_ENDS.npos)
        return true;
    return isHiragana(before) && !isHiragana(after) && PREFIXES.find(before) == PREFIXES.npos;
}

} // namespace eng
