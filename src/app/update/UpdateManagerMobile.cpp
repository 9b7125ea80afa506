#include "app/update/UpdateManagerMobile.h"

#include "analytics/Stat.h"
#include "app/update/FileSaver.h"
#include "app/update/StoredPacks.h"
#include "assets/download/FileLoader.h"
#include "core/config/VersionGame.h"
#include "core/log/Log.h"
#include "core/util/FileUtil.h"
#include "engine/formats/Numbers.h"
#include "engine/io/Files.h"
#include "engine/services/Alerts.h"
#include "engine/time/App.h"
#include "engine/time/Clock.h"
#include "state/AppState.h"
#include "state/ServerSettings.h"

namespace game {
namespace {

constexpr int MAX_NUM_FAIL_INET = 2;
constexpr int MAX_STALLS = 5;
constexpr int64_t ALERT_INTERVAL = 3000;

// How long a check of the network has.
constexpr double CHECK_MS = 3000;
constexpr double FIRST_CHECK_MS = 1000;
constexpr double CHECK_AFTER_ACTIVATE_MS = 2000;
constexpr double CHECK_AFTER_NETWORK_CHANGE_MS = 5000;

constexpr double COPY_RETRY_MS = 750;
constexpr double PROGRESS_PERIOD_MS = 500;
constexpr double END_PAUSE_MS = 600; ///< the player sees the bar of the download full
constexpr double END_EVENT_MS = 50;
constexpr int DOT_STEPS = 7;

template <class... A>
std::string line(const A&... parts) {
    return concat(StoredPacks::LOG_CH, parts...);
}

double secondsSince(int64_t startMs) {
    return static_cast<double>(nowMs() - startMs) / 1000;
}

/// Its query changes every 7.2 seconds, which keeps caches out.
std::string serverListURL() {
    return concat(serverSettings().updateServerURL, "/", StoredPacks::versionXMLFileName(),
                  "?rev=", toInt32(wallMs() / 7200 - 100'000), VersionGame::getVersion());
}

} // namespace

UpdateManagerMobile::~UpdateManagerMobile() {
    if (_downloads)
        _downloads->dispose();
}

void UpdateManagerMobile::init() {
    Log::add(line("::init - Disk space: ", FileUtil::formatFileSize(static_cast<double>(files().freeBytes()))));
    Log::add(line("::init - Device: ", StoredPacks::PLATFORM, " ", StoredPacks::quality()));
    _startMs = nowMs();
    _progressTimer = make<Timer>(PROGRESS_PERIOD_MS);
    _progressTimer->on(Timer::TIMER, this, &UpdateManagerMobile::updatePercent);
    _progressTimer->start();
    _monitor->on(ReachabilityMonitor::REACHABLE, this, &UpdateManagerMobile::onReachable);
    _monitor->on(ReachabilityMonitor::UNREACHABLE, this, &UpdateManagerMobile::onUnreachable);
    _monitor->on(ReachabilityMonitor::TIME_UP, this, &UpdateManagerMobile::onCheckTimeUp);
    copyShippedPacks();
}

void UpdateManagerMobile::copyShippedPacks() {
    if (const std::optional<double> lack = StoredPacks::copyShipped()) {
        const auto again = [this] { copyShippedPacks(); };
        return FileUtil::showAlertNoSpace(
            *lack, [this, again] { after(COPY_RETRY_MS, again, this); }, this);
    }
    Log::add(line("::init - Copied in ", secondsSince(_startMs), " sec"));
    emit(ASSETS_SYNCED);
    loadLocalXML();
}

void UpdateManagerMobile::loadLocalXML() {
    // No check before the list is read: the server's would be compared with an empty one.
    const auto watchNetwork = [this] {
        app().on(App::ACTIVATE, _monitor, [this] { checkNetwork(CHECK_AFTER_ACTIVATE_MS); });
        app().on(App::NETWORK_CHANGE, _monitor, [this] { checkNetwork(CHECK_AFTER_NETWORK_CHANGE_MS); });
        checkNetwork(FIRST_CHECK_MS);
    };
    const std::string name = StoredPacks::versionXMLFileName();
    if (!files().exists(name)) {
        Log::w(line("::loadLocalXML - Local [", name, "] NOT exist"));
        return watchNetwork();
    }
    const auto loader = make<FileLoader>(name);
    loader->on(FileLoader::COMPLETE, this, [this, watchNetwork, &file = *loader] {
        _stored = StoredPacks::listOfUsable(file.content());
        watchNetwork();
    });
    loader->load();
}

void UpdateManagerMobile::checkNetwork() {
    checkNetwork(CHECK_MS);
}

void UpdateManagerMobile::checkNetwork(double timeMs) {
    if (_ended || zipUnpackInProcess > 0)
        return;
    if (_firstConnection)
        _listener.setText("Connection");
    _monitor->check(timeMs);
}

void UpdateManagerMobile::onReachable() {
    if (_loading && !(_downloads && _downloads->inPool()))
        return Log::add(line("::load - onNetworkStatus: Loading process"));
    _loading = true;
    _firstConnection = false;
    _failedChecks = 0;
    withdrawAlert();
    if (!_downloads)
        return loadServerXML();
    // The ping answering is not the update server answering.
    if (_downloads->stalled() && ++_stalls > MAX_STALLS) {
        _stalls = 0;
        return giveUpLoading();
    }
    loadPool();
}

void UpdateManagerMobile::onUnreachable() {
    Log::add(line("::load - onNetworkStatus: NO CONNECTION"));
    // Downloads may starve a ping, so with them only the count of failed checks decides.
    if (!_downloads)
        waitNetwork();
}

void UpdateManagerMobile::onCheckTimeUp() {
    if (zipUnpackInProcess > 0)
        return Log::add(line("::checkNetwork - zipWork 2"));
    if (!_monitor->reached() && ++_failedChecks > MAX_NUM_FAIL_INET) {
        Log::add(line("::checkNetwork - MAX_NUM_FAIL_INET 1"));
        _failedChecks = 0;
        giveUpLoading();
    }
    checkNetwork();
}

void UpdateManagerMobile::giveUpLoading() {
    _loading = false;
    waitNetwork();
}

void UpdateManagerMobile::waitNetwork() {
    Log::add(line("::waitNetwork - Build: ", VersionGame::build, ", Local build: ", _stored.build));
    if (_stored.build == VersionGame::build)
        return onEndLoadingAssets();
    if (_alert != 0)
        return;
    _monitor->stop();
    if (_alertClosedMs && nowMs() - *_alertClosedMs <= ALERT_INTERVAL)
        checkNetwork();
    else
        showNoConnectionAlert();
    _listener.setText("Waiting for connection");
}

void UpdateManagerMobile::showNoConnectionAlert() {
    const auto onPress = [this] {
        _alertClosedMs = nowMs();
        _alert = 0;
        checkNetwork();
    };
    _alert = alert("No connection", "You must be connected to the internet when launching the game for the first time.",
                   "OK", onPress, this);
}

/// Downloads that were under way may find the connection again by themselves.
void UpdateManagerMobile::withdrawAlert() {
    alerts().withdraw(std::exchange(_alert, 0));
}

void UpdateManagerMobile::loadServerXML() {
    const std::string url = serverListURL();
    Log::add(line("::loadServerXML - URL: ", url));
    if (_listRequest)
        _listRequest->dispose();
    if (serverSettings().updateServerURL.empty())
        return onErrorServerXML();
    _listRequest = make<URLRequestLoader>(
        url, [this](Bytes reply) { onServerXML(std::move(reply)); }, [this] { onErrorServerXML(); });
    _listRequest->load();
}

void UpdateManagerMobile::onServerXML(Bytes reply) {
    const std::optional<VersionList> server = VersionList::parse(textOf(reply));
    if (!server)
        return onErrorServerXML();
    _serverXML = std::move(reply);
    createUpdateList(*server);
}

void UpdateManagerMobile::onErrorServerXML() {
    Log::e(line("::onErrorServerXML"));
    giveUpLoading();
}

void UpdateManagerMobile::createUpdateList(const VersionList& server) {
    Log::add(line("::createUpdateList - Local: ", _stored.stamp, " build ", _stored.build, ", Server: ", server.stamp,
                  " build ", server.build));
    if (server.stamp == _stored.stamp) {
        Log::w(line("::createUpdateList - for assets ", StoredPacks::versionXMLFileName(), " Nothing Updates"));
        return onEndLoadingAssets();
    }
    Stat::changeloadType();
    StoredPacks::deleteOldAssets(server);
    std::vector<VersionList::Pack> changed = server.changedSince(_stored);
    if (changed.empty())
        return saveServerXML();

    _downloads = make<PackDownloads>(static_cast<PackUpdater&>(*this), std::move(changed), server.stamp);
    _downloads->on(PackDownloads::PACK_STORED, this, [this] {
        _stalls = 0;
        withdrawAlert();
        loadPool();
    });
    _downloads->on(PackDownloads::NO_SPACE, this, [this] {
        _loading = false;
        _monitor->stop();
    });
    loadPool();
}

void UpdateManagerMobile::loadPool() {
    Log::add(line("::loadPool - ", _downloads->finished(), " / ", _downloads->count()));
    _listener.setText("Downloading updates" + std::string((_dots + 1) / 2, '.'));
    if (_downloads->finished() == _downloads->count())
        return saveServerXML();
    _downloads->fill();
}

void UpdateManagerMobile::updatePercent() {
    const double fraction = _downloads ? _downloads->fraction() : 0;
    if (fraction > 1)
        Log::add(line("::updatePercent - ERROR _percent > 1"));
    _highestFraction = std::max(_highestFraction, std::min(fraction, 1.0));
    appState().setLoadPartProgress(LOAD_PART, _highestFraction);
    _dots = _loading ? 0 : (_dots + 1) % DOT_STEPS;
}

void UpdateManagerMobile::saveServerXML() {
    const std::string name = StoredPacks::versionXMLFileName();
    Log::add(line("::saveServerXML - [", name, "]"));
    make<FileSaver>(name, _serverXML)->start();
    // A list of another build would not let the game start without a network.
    if (VersionList::parse(textOf(_serverXML))->build == VersionGame::build)
        make<FileSaver>(FileUtil::backupOf(name), std::move(_serverXML))->start();
    onEndLoadingAssets();
}

void UpdateManagerMobile::onEndLoadingAssets() {
    if (std::exchange(_ended, true))
        return;
    Log::add(line("::onEndLoadingAssets - ", secondsSince(_startMs), " sec"));
    _monitor->stop();
    _monitor->dispose();
    _progressTimer->dispose();
    if (_listRequest)
        _listRequest->dispose();
    if (_downloads)
        _downloads->dispose();
    _stored = {};
    _serverXML = {};
    appState().setLoadPartProgress(LOAD_PART, 1);

    const auto complete = [this] {
        _listener.updateComplete();
        after(
            END_EVENT_MS, [this] { emit(ASSETS_LOADER_COMPLETE); }, this);
    };
    if (_downloads)
        after(END_PAUSE_MS, complete, this);
    else
        complete();
}

} // namespace game
