#pragma once

#include <string>
#include <string_view>

namespace game {

/// The player's choice of language, which is kept from run to run.
struct Language {
    /// At the start, once the language files are in the asset registry: applies `wish`, or else the stored choice.
    static void loadLanguage(std::string_view wish = {});
    /// Makes the language current, stores it and sends LANG_READY. A code that cannot be selected stands for the
    /// device's language, or English.
    static void changeLanguage(std::string_view code);
    /// The code that was applied last.
    static std::string lang();
};

} // namespace game
