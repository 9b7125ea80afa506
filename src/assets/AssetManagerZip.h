#pragma once

#include "assets/AssetStores.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

class AssetLoad;

/// A file that waits to be loaded.
struct QueuedAsset {
    std::string name;   ///< of the asset that it becomes; the entries of a pack bring their own
    std::string source; ///< a path or a web address
};

/// Loads zip packs, and single files, into its stores: `enqueue`, `loadQueue`, and look things up when the progress
/// has reached 1. No failure stops a load; what a broken file held is simply absent.
class AssetManagerZip : public AssetStores {
public:
    static constexpr const char* LOG_CH = "[AssetManagerZip]";
    using Progress = std::function<void(double ratio)>;

    // Events. The errors carry the source as a std::string; the parse error of a single file carries its name.
    static constexpr const char* IO_ERROR = "ioError";
    static constexpr const char* SECURITY_ERROR = "securityError";
    static constexpr const char* PARSE_ERROR = "parseError";
    static constexpr const char* CANCEL = "cancel";
    static constexpr const char* TEXTURES_RESTORED = "texturesRestored";

    /// Also cancels what is loading.
    void dispose() override;

    // Queueing. A file in the storage goes before the installed one of the same path.
    /// A file, a folder with all that is in it, or a web address. What is missing or hidden is skipped.
    void enqueue(const std::string& source);
    /// One file, under its own name unless another is given. Returns the name; throws when the source yields none.
    std::string enqueueWithName(const std::string& source, std::string name = {});
    int numQueuedAssets() const { return static_cast<int>(_queue.size()); } ///< nothing here calls it

    // Loading.
    /// Loads all that is queued. The ratio never decreases and is 1 exactly once; for an empty queue inside this call.
    void loadQueue(Progress onProgress, Object* owner = nullptr);
    bool isLoading() const { return !_loads.empty(); }
    /// Empties the queue and cancels the running loads, which then never report 1.
    void purgeQueue();
    /// The same, and frees all assets. The manager can be filled again.
    void purge();

    // Settings.
    int numConnections = 3; ///< files of one load that are read at the same time
    bool keepAtlasXmls = false;
    bool keepFontXmls = false;

private:
    friend class AssetLoad;
    friend class TextureRestore;

    std::vector<QueuedAsset> _queue;
    std::vector<Weak<AssetLoad>> _loads;
    int _numLostTextures = 0;
    int _numRestoredTextures = 0;
};

} // namespace game
