#pragma once

#include "app/update/VersionList.h"
#include "assets/download/ZipURLLoader.h"
#include "engine/base/Dispatcher.h"

namespace game {

/// The packs of one update on their way into storage, five at a time. Disposing it cancels them.
class PackDownloads : public Dispatcher {
public:
    static constexpr int POOL_SIZE = 5;
    static constexpr const char* PACK_STORED = "packStored";
    /// The next pack does not fit. The player has been told, and the alert's button goes on.
    static constexpr const char* NO_SPACE = "noSpace";

    /// The updater keeps this object, and hears of every failed download.
    PackDownloads(PackUpdater& updater, std::vector<VersionList::Pack> packs, std::string stamp);
    void dispose() override;

    /// Starts the failed downloads again, and as many new ones as there is room for.
    void fill();

    int count() const { return static_cast<int>(_packs.size()); }
    int finished() const { return _finished; }
    /// Some downloads were started and have not been stored; they may have failed.
    bool inPool() const { return !_pool.empty(); }
    /// There are some, and all have failed.
    bool stalled() const;
    /// By bytes; above 1 when the list has understated the sizes.
    double fraction() const;

private:
    void loadNextFiles();
    bool hasRoomFor(const VersionList::Pack& pack);
    void onStored(double bytes, ZipURLLoader& loader);

    PackUpdater& _updater;
    std::vector<VersionList::Pack> _packs;
    std::string _stamp;
    std::vector<Ref<ZipURLLoader>> _pool;
    int _next = 0;
    int _finished = 0;
    double _finishedBytes = 0;
    double _totalBytes = 0;
    bool _waitingForSpace = false;
};

} // namespace game
