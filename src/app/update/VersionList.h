#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

/// Which packs make up one version of the game's content. Stamps are only ever compared as texts.
struct VersionList {
    struct Pack {
        std::string name;   ///< its path on the update server
        std::string path;   ///< in the storage, and among the installed files
        std::string digest; ///< the MD5 of the file, in small letters
        double size = 0;
    };

    /// None for a text that is no such list, names no pack, or names one that may not be stored.
    static std::optional<VersionList> parse(std::string_view text);

    /// None when the list has no pack of that name.
    const Pack* find(std::string_view name) const;
    /// The packs that `stored` lacks or has with another digest, in this list's order.
    std::vector<Pack> changedSince(const VersionList& stored) const;
    /// Whether a file of that name belongs in the folder of the art.
    bool namesArt(std::string_view fileName) const;

    std::string stamp = "0.0";
    std::string build = "0"; ///< of the application; a list that came with the application has none
    std::vector<Pack> packs;
};

} // namespace game
