#pragma once

#include <string>
#include <unordered_map>

namespace game {

/// The texts of one language, by token.
struct LangData {
    static constexpr const char* NO_LANGUAGE = "default";

    std::string langName = NO_LANGUAGE;
    std::unordered_map<std::string, std::string> langData;

    void dispose() { *this = {}; }
};

} // namespace game
