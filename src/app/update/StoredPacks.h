#pragma once

#include "app/update/VersionList.h"

namespace game {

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
    /// the installation, so the game then starts without an update. Throws when it cannot be stored.
    static void adoptInstalled();

    /// The stored version list, from its text, with the digests of the packs that are there in fact. When one differs
    /// from what was listed, the list has no stamp, so that an update is due. The last list of this build serves in
    /// place of a damaged one, and lets one of another build count as this one's.
    static VersionList listOfUsable(const std::string& text);
    /// Removes the art that the list does not name, and the folders inside "art" and "config".
    static void deleteOldAssets(const VersionList& list);
};

} // namespace game
