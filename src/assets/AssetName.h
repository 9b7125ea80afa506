#pragma once

#include <string>
#include <string_view>

namespace game {

/// What an asset is called after its file: "art/Boosters.zip?v=2" has the name "Boosters" and the extension "zip".
struct AssetName {
    explicit AssetName(std::string_view path);

    std::string name;      ///< empty for a path that ends in "/"
    std::string extension; ///< in lower case; may be empty
};

} // namespace game
