#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

namespace game {

/// The one tooltip. A touch that begins on a carrier (IHintObject) with a text shows it beside the finger, until the
/// next touch, until a dialog comes or goes, or for four seconds.
struct Hint {
    static constexpr double TIME_HIDE_HINT = 4000; ///< ms
    static constexpr const char* NODE_NAME = "Hint";

    /// Watches the touches below `root` from now on, and shows the tooltip on top of it.
    static void init(Sprite* root);
    /// Shows a carrier's text at a point of the stage. Touches do nothing to the tooltip ever after.
    static void showHint(DisplayObject* carrier, double x, double y); ///< nothing here calls it
    /// Logs the first character beyond Latin and Cyrillic.
    static bool stringHasNonLatinChars(std::string_view text); ///< nothing here calls it
};

} // namespace game
