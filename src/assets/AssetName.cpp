#include "assets/AssetName.h"

#include "core/Prelude.h"
#include "engine/formats/Unicode.h"

#include <algorithm>
#include <cctype>

namespace game {

namespace {

bool isExtension(std::string_view text) {
    const auto fits = [](unsigned char letter) { return std::isalnum(letter) || letter == '_' || letter == '-'; };
    return !text.empty() && std::all_of(text.begin(), text.end(), fits);
}

} // namespace

AssetName::AssetName(std::string_view path) {
    path = path.substr(0, path.find('?'));
    if (const size_t slash = path.find_last_of("/\\"); slash != path.npos)
        path.remove_prefix(slash + 1);
    const size_t dot = path.rfind('.');
    if (dot != path.npos && dot > 0 && isExtension(path.substr(dot + 1))) {
        extension = lower(path.substr(dot + 1));
        path = path.substr(0, dot);
    }
    name = path;
}

} // namespace game
