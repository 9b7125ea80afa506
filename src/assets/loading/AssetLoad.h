#pragma once

#include "assets/AssetManagerZip.h"
#include "assets/loading/AssetSource.h"
#include "engine/base/Callback.h"

#include <string>
#include <vector>

namespace game {

/// One run of `loadQueue`: reads its files a few at a time, turns them into assets, and at last builds the atlases and
/// fonts, whose descriptions may lie in other files than their pictures. It lives by itself; disposing cancels it.
class AssetLoad : public Object {
public:
    AssetLoad(AssetManagerZip* manager, std::vector<QueuedAsset> queue, Callback<double> onProgress);
    void start();
    void dispose() override;

private:
    struct File : QueuedAsset {
        double progress = 0;
        int decoding = 0; ///< pictures of it that are under way
    };

    /// A file of a pack.
    struct Entry {
        std::string path;
        Bytes bytes;
    };

    // Reading.
    void startNextFile();
    void read(File& file);
    void onRead(File& file, RawAsset raw);
    void setProgress(File& file, double progress);
    void finishIfDecoded(File& file);

    // From bytes to assets.
    static std::vector<Entry> unpack(Bytes pack, bool whole);
    bool storePack(File& file, Bytes bytes);
    void storeEntry(File& file, Entry entry);
    void storeSingleFile(File& file, RawAsset raw);
    void storeByContent(const std::string& name, Bytes bytes);
    void storePicture(File& file, const std::string& name, const std::string& entry, Bytes bytes);
    void storeXml(const std::string& name, XmlNode xml);

    // Atlases and fonts, one in each tick.
    void startXmlPass();
    void passXml(size_t index);
    void buildFromXml(XmlNode xml);
    void finish();

    Ref<AssetManagerZip> _manager;
    Callback<double> _onProgress;
    std::vector<File> _files; ///< never resized, so callbacks may point into it
    size_t _started = 0;
    size_t _finished = 0;
    std::vector<XmlNode> _descriptions; ///< of atlases and fonts
};

} // namespace game
