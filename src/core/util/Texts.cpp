#include "core/util/Texts.h"

namespace game {

std::vector<std::string_view> split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        parts.push_back(text.substr(0, end));
    parts.push_back(text);
    return parts;
}

std::string join(const std::vector<std::string>& texts, std::string_view separator) {
    std::string result;
    for (size_t i = 0; i < texts.size(); ++i)
        result.append(i == 0 ? "" : separator).append(texts[i]);
    return result;
}

std::string replaceAll(std::string_view text, std::string_view what, std::string_view with) {
    std::string result;
    for (size_t at; !what.empty() && (at = text.find(what)) != text.npos; text.remove_prefix(at + what.size()))
        result.append(text.substr(0, at)).append(with);
    return result.append(text);
}

} // namespace game
