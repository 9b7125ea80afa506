#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace game {

/// The parts between the separators, empty ones included; at least one. They point into the text.
std::vector<std::string_view> split(std::string_view text, char separator);

/// The texts with the separator between them.
std::string join(const std::vector<std::string>& texts, std::string_view separator);

/// The text with every occurrence replaced; what was put in is not searched again.
std::string replaceAll(std::string_view text, std::string_view what, std::string_view with);

inline bool containsText(std::string_view text, std::string_view part) {
    return text.find(part) != text.npos;
}

} // namespace game
