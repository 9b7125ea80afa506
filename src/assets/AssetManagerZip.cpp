#include "assets/AssetManagerZip.h"

#include "assets/AssetName.h"
#include "assets/loading/AssetLoad.h"
#include "core/util/Texts.h"

namespace game {

void AssetManagerZip::enqueue(const std::string& source) {
    for (const std::string& file : AssetSource::filesOf(source))
        enqueueWithName(file);
}

std::string AssetManagerZip::enqueueWithName(const std::string& source, std::string name) {
    if (name.empty())
        name = AssetName(replaceAll(source, "%20", " ")).name;
    if (name.empty())
        throw Error("Could not extract name from String '" + source + "'");
    _queue.push_back({name, source});
    return name;
}

void AssetManagerZip::loadQueue(Progress onProgress, Object* owner) {
    if (!onProgress)
        throw Error("Argument 'onProgress' must not be null");
    if (_queue.empty())
        return onProgress(1);
    make<AssetLoad>(this, std::exchange(_queue, {}), Callback<double>(std::move(onProgress), owner))->start();
}

void AssetManagerZip::purgeQueue() {
    _queue.clear();
    for (const Weak<AssetLoad>& load : std::exchange(_loads, {}))
        if (load)
            load->dispose();
    emit(CANCEL);
}

void AssetManagerZip::purge() {
    purgeQueue();
    clearStores();
}

void AssetManagerZip::dispose() {
    purgeQueue();
    AssetStores::dispose();
}

} // namespace game
