#pragma once

#include <string>
#include <unordered_map>

namespace game {

/// The texts of one language, by token.
struct LangData {
    std::string langName;
    std::unordered_map<std::string, std::string> langData;
};

} // namespace game
