#pragma once

#include "assets/download/PackUpdater.h"
#include "core/Prelude.h"
#include "engine/net/HttpRequest.h"

#include <functional>
#include <string>

namespace game {

/// Downloads one pack and has it stored. It never tries again by itself: after a failure it tells the updater, which
/// calls `load` anew. Disposing it ends the download without a word.
class ZipURLLoader : public Object {
public:
    static constexpr double FIRST_BYTES_TIMEOUT_MS = 10'000;
    static constexpr double IDLE_TIMEOUT_MS = 3000;
    /// A download that brings fewer bytes than this in such a span would never end, and counts as timed out.
    static constexpr double PACE_SPAN_MS = 30'000;
    static constexpr double LEAST_BYTES_A_SPAN = 15'000;
    using OnStored = std::function<void(double loadedBytes, ZipURLLoader& loader)>;

    /// `filePath` and `digest` are the pack's in the version list. The updater keeps the loader, and so outlives it.
    ZipURLLoader(PackUpdater& updater, std::string zipURL, std::string filePath, std::string digest, OnStored onStored);
    ~ZipURLLoader() override;
    void dispose() override;

    /// Begins an attempt, from the first byte.
    void load();
    /// During an attempt, and for good once the pack has arrived.
    bool isLoading() const { return _isLoading; }
    /// The size of the whole pack, as soon as the server has told it.
    double loadBytes() const { return _loaded; }

private:
    void onStatus(HttpEvent& event);
    void onProgress(HttpEvent& event);
    void watchPace();
    void onTimeout();
    void onIoError(HttpEvent& event);
    void onSecurityError();
    void onComplete(HttpEvent& event);
    void onStored();
    void onNotStored();
    void endAttempt();
    void setStoring(bool storing);
    void fail();

    PackUpdater& _updater;
    std::string _zipURL;
    std::string _filePath;
    std::string _digest;
    OnStored _onStored;
    Ref<HttpRequest> _request;
    std::int64_t _loadStartMs = 0;
    double _loaded = 0;
    double _received = 0;
    int _watchdog = 0;
    bool _isLoading = false;
    bool _isStoring = false; ///< counted among the updater's `zipUnpackInProcess`
};

} // namespace game
