#pragma once

#include "core/Prelude.h"
#include "engine/text/TextField.h"

#include <functional>
#include <optional>

namespace game {

/// Lets the player type into a text field of a dialog: an input is laid over the field, and keeps the keys until it is
/// ended. There is one at a time; opening another ends the first.
struct InputText {
    struct Options {
        bool multiLine = false;
        double fitHeight = -1; ///< above 0: the font shrinks until the text is no higher
        int maxChars = 200;
        bool fixedHeight = false; ///< a field of several lines otherwise grows with its text
        int heightFactor = 1;     ///< the input is this many times as high as the field
    };

    /// While the field shows the text of the token `placeholderKey`, the first character typed replaces that.
    /// The callback hears every change, for as long as the field is not disposed.
    static void initNativeGlintTextInput(TextField* textField, std::function<void(const std::string&)> onInput,
                                         std::string placeholderKey, const Options& options); ///< nothing here calls it
    /// Hands the text back to the field, which stays hidden. Harmless when no input is open.
    static void destroyNativeGlintTextInput();

    /// Puts the input over the field again, after that has moved.
    static void align();
    /// None while no input is open or it shows the placeholder.
    static std::optional<std::string> getInput(); ///< nothing here calls it
    static void activateInputTextIfExist();       ///< nothing here calls it
    /// Empties the input and says true when the text has Russian letters and the network's language is another.
    static bool skipRu(std::string_view text, std::string_view networkLanguage); ///< nothing here calls it
};

} // namespace game
