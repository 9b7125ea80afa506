#pragma once

#include <optional>
#include <string>

namespace game {

struct VersionList;

/// The updater's housekeeping in application storage.
struct StoredPacks {
    static constexpr const char* LOG_CH = "[UpdateManagerMobile]"; ///< of all classes of the updater
    static constexpr const char* PLATFORM = "AND";
    static constexpr const char* artDir = "art";

    /// "HD" or "SD".
    static std::string quality();
    /// Of the version list, in storage and on the server.
    static std::string versionXMLFileName();

    /// Copies what came with the application to where storage has no such file. It stops at a file that does not
    /// fit, and gives that one's size.
    static std::optional<double> copyShipped();
    /// Stores the list of all installed packs as if they had been downloaded. A pack that storage lacks is read from
    /// the installation, so the game then starts without an update.
    static void adoptInstalled();
    /// Removes the art that the list does not name, and the folders inside "art" and "config".
    static void deleteOldAssets(const VersionList& list);
};

} // namespace game
