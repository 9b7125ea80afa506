#include "app/update/PackDownloads.h"

#include "app/update/StoredPacks.h"
#include "core/log/Log.h"
#include "core/util/GameUtils.h"
#include "engine/base/Callback.h"
#include "engine/formats/UrlEncoding.h"
#include "state/ServerSettings.h"

#include <algorithm>

namespace game {

PackDownloads::PackDownloads(PackUpdater& updater, std::vector<VersionList::Pack> packs, std::string stamp)
    : _updater(updater), _packs(std::move(packs)), _stamp(std::move(stamp)) {
    for (const VersionList::Pack& pack : _packs)
        _totalBytes += pack.size;
}

void PackDownloads::dispose() {
    for (const Ref<ZipURLLoader>& loader : std::exchange(_pool, {}))
        loader->dispose();
    Dispatcher::dispose();
}

void PackDownloads::fill() {
    if (_updater.zipUnpackInProcess == 0)
        for (const Ref<ZipURLLoader>& loader : _pool)
            if (!loader->isLoading())
                loader->load();
    loadNextFiles();
}

bool PackDownloads::stalled() const {
    return inPool() && std::ranges::none_of(_pool, [](const Ref<ZipURLLoader>& loader) { return loader->isLoading(); });
}

double PackDownloads::fraction() const {
    double bytes = _finishedBytes;
    for (const Ref<ZipURLLoader>& loader : _pool)
        if (loader->isLoading())
            bytes += loader->loadBytes();
    return _totalBytes > 0 ? bytes / _totalBytes : 0;
}

void PackDownloads::loadNextFiles() {
    while (!_waitingForSpace && _next < count() && std::ssize(_pool) < POOL_SIZE && hasRoomFor(_packs[_next])) {
        const VersionList::Pack& pack = _packs[_next++];
        const std::string url = concat(serverSettings().updateServerURL, "/", pack.name, "?", encodeComponent(_stamp));
        const auto stored = [this](double bytes, ZipURLLoader& loader) { onStored(bytes, loader); };
        _pool.push_back(make<ZipURLLoader>(_updater, url, pack.name, pack.digest, stored));
        _pool.back()->load();
    }
}

bool PackDownloads::hasRoomFor(const VersionList::Pack& pack) {
    const auto onRefresh = [this] {
        Log::add(concat(StoredPacks::LOG_CH, "::onOverStorageSpaceHandler - have not got available storage space!"));
        _waitingForSpace = false;
        loadNextFiles();
    };
    if (GameUtils::isAvailableStorageSpace(pack.size, Callback<>(onRefresh, this)))
        return true;
    Log::e(concat(StoredPacks::LOG_CH, "::loadZip - Error of loading zip: ", pack.name,
                  " - need more free space on storage device!"));
    _waitingForSpace = true;
    emit(NO_SPACE);
    return false;
}

void PackDownloads::onStored(double bytes, ZipURLLoader& loader) {
    _finishedBytes += bytes;
    ++_finished;
    loader.dispose();
    std::erase_if(_pool, [&](const Ref<ZipURLLoader>& each) { return each.get() == &loader; });
    emit(PACK_STORED);
}

} // namespace game
