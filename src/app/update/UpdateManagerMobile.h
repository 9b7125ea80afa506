#pragma once

#include "app/update/PackDownloads.h"
#include "app/update/ReachabilityMonitor.h"
#include "app/update/VersionList.h"
#include "assets/download/PackUpdater.h"
#include "core/net/URLRequestLoader.h"
#include "engine/time/Timer.h"

namespace game {

/// Brings the packs in storage up to date at every start: copies those that came with the application, compares the
/// stored version list with the server's, and downloads what has changed. The list is stored last, so an update that
/// breaks off is taken up again. Without a network the game starts if it has once had all packs of this build, and
/// otherwise asks for one.
class UpdateManagerMobile : public Dispatcher, private PackUpdater {
public:
    /// The shipped packs are in storage.
    static constexpr const char* ASSETS_SYNCED = "ASSETS_SYNCED";
    /// All packs are up to date, or cannot be for want of a network.
    static constexpr const char* ASSETS_LOADER_COMPLETE = "assetsLoaderComplete";
    static constexpr const char* LOAD_PART = "LOAD_ASSETS_ZIP";

    /// What the updater tells the loading screen, beside the progress of its load part.
    class Listener {
    public:
        virtual void setText(const std::string& text) = 0;
        virtual void updateComplete() = 0;

    protected:
        ~Listener() = default;
    };

    /// The listener outlives the update.
    explicit UpdateManagerMobile(Listener& listener) : _listener(listener) {}
    ~UpdateManagerMobile() override;

    void init();

private:
    // What is there.
    void copyShippedPacks();
    void loadLocalXML();

    // The network.
    void checkNetwork() override;
    void checkNetwork(double timeMs);
    void onReachable();
    void onUnreachable();
    void onCheckTimeUp();
    void giveUpLoading();
    void waitNetwork();
    void showNoConnectionAlert();
    void withdrawAlert();

    // The update.
    void loadServerXML();
    void onServerXML(Bytes reply);
    void onErrorServerXML();
    void createUpdateList(const VersionList& server);
    void loadPool();
    void updatePercent();
    void saveServerXML();
    void onEndLoadingAssets();

    Listener& _listener;
    Ref<ReachabilityMonitor> _monitor = make<ReachabilityMonitor>();
    Ref<Timer> _progressTimer;
    Ref<URLRequestLoader> _listRequest;
    Ref<PackDownloads> _downloads; ///< none until the server's list has shown that something changed
    VersionList _stored;
    Bytes _serverXML;

    int64_t _startMs = 0;
    std::optional<int64_t> _alertClosedMs;
    double _highestFraction = -1;
    int _alert = 0; ///< 0 when none is shown
    int _dots = 0;
    int _failedChecks = 0;
    int _stalls = 0; ///< times that all downloads had failed, since a pack was last stored
    bool _loading = false;
    bool _firstConnection = true;
    bool _ended = false;
};

} // namespace game
