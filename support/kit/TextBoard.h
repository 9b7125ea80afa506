#pragma once

#include "engine/formats/Value.h"
#include "match3/board/FruitField.h"

#include <string>
#include <string_view>

/// Boards as text: one line a row from the top, one word a slot from the left. What is not drawn is a hole.
///
///     r    g+chain2    #
///     b|   .+ice1      cloud2
///
/// A word is what stands in the slot, then any number of marks, each after a "+".
///
///     # hole    . empty cell    = covered by a hive or a puzzle    <number> that type code
///     r w y g b v    red, white (beige), yellow, green, blue, violet; as a plain piece, or followed by
///                    - | (lines)  L T S (cross, bomb piece, super)  2 3 (gradation)
///                    Time Stamp Bomb Frog Spirit Cloud Chest
///     cloud1-3 flower1-4 butterfly1-3 stone1-2 treasure1-2 (the digit gives the lives)    amulet1-2
///     air water fire earth gun witch basket bee hive comb opener switcher puzzle doll ball chest
///
///     +chain1-3 +maple1-3 +ice1-2 +fog +tray +platform +dolls (dolls appear here)
///     +<^r    door lines of one colour on these sides: < left, > right, ^ top, _ bottom
///     +@air @water @fire @earth @spawn @exit @blocker @stamp @stampRand @frog @ball @ballExit @butterfly @chest
///      @spirit @spiritRand @doll
namespace kit {

/// The level entry of a drawing. The keys of `extraJson` replace the defaults: 20 moves, a goal of 999 red pieces,
/// equal chances for the six colours. Its "elementsConfig" and "doorsConfig" go before those of the drawing.
/// Throws on a word that it does not know.
eng::Value levelEntry(std::string_view drawing, std::string_view extraJson = "{}");
eng::Ref<game::LevelParams> levelOf(std::string_view drawing, std::string_view extraJson = "{}");
/// A board on the stage with all that is drawn on it, not filled and without a game. The caller disposes it.
eng::Ref<game::FruitField> boardOf(std::string_view drawing, std::string_view extraJson = "{}");

// And back, up to the last row and column that hold a cell. White cells read as holes; clouds, flowers, butterflies,
// jewels and chests lose their digit or colour. Compare with `tidy(drawing)`.
/// Without marks.
std::string elementsText(const game::FruitField& field);
/// With marks in the order of the list above; of door lines only the closed ones.
std::string boardText(const game::FruitField& field);
/// Single blanks between words, no empty lines.
std::string tidy(std::string_view drawing);

} // namespace kit
