#pragma once

namespace game {

/// What the download of a pack needs of the updater that started it.
class PackUpdater {
public:
    /// A download has failed: start it again when the network is back.
    virtual void checkNetwork() = 0;

    /// Packs that have arrived and are not yet written.
    int zipUnpackInProcess = 0;

protected:
    ~PackUpdater() = default;
};

} // namespace game
