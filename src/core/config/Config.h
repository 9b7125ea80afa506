#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string_view>

namespace game {

/// The settings of the deployment: the top-level keys of the configuration document, once the boot has stored them.
struct Config {
    static constexpr const char* CONFIG_JSON = "config.json";
    static constexpr const char* LOG_CH = "[FRAMEWORK][Config]";

    static void setSetting(std::string_view key, Value value);
    /// Null when the key was never stored.
    static Value getSetting(std::string_view key, bool warn = true);
    /// The text of a setting that need not be there: empty without it.
    static std::string getText(std::string_view key);
};

} // namespace game
