#pragma once

namespace eng {

/// A blank at which a line may end; the no-break space is none.
bool isBlank(char32_t character);
/// Whether wrapping may end a line between these two.
bool mayBreakBetween(char32_t before, char32_t after);
/// Whether that is also a good place: writing without blanks should not be broken within a phrase.
bool beginsPhrase(char32_t before, char32_t after);

} // namespace eng
