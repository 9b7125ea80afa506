// The start of the services, the installation, sessions and screens. The other events are in StatLevels.cpp,
// StatPayments.cpp and StatFriends.cpp.
#include "analytics/Stat.h"

#include "analytics/LevelTimes.h"
#include "analytics/transport/StatService.h"
#include "core/config/Config.h"
#include "core/config/VersionGame.h"
#include "core/log/Log.h"
#include "core/net/DeferredTimeout.h"
#include "core/net/NetworkStatusProvider.h"
#include "core/text/LangManager.h"
#include "core/time/AppTimer.h"
#include "core/time/FPSCounter.h"
#include "core/util/Utils.h"
#include "engine/base/RunState.h"
#include "engine/services/Ids.h"
#include "engine/services/Services.h"
#include "engine/time/Clock.h"
#include "player/PlayerHost.h"
#include "player/User.h"
#include "social/OxaSocApi.h"
#include "social/friends/FriendsAllList.h"
#include "state/AppState.h"
#include "state/CachedSharedManager.h"
#include "state/LaunchVarsHelper.h"
#include "state/MobileDevicePropertiesUtil.h"
#include "state/SharedStorageService.h"

#include <optional>
#include <set>

namespace game {
namespace {

constexpr const char* ATTRIBUTION_KEYS[] = {"channel", "referrer",    "partner",  "click_id",
                                            "aff_sub", "userCountry", "ipAddress"};
constexpr const char* LOADER_TYPE = "loaderType";
constexpr double REFERRER_TIMEOUT_MS = 3000;
constexpr int64_t FRAME_RATE_AT_MS = 30'000;
constexpr double SESSION_PAUSE_MS = 120'000;

/// This run of the game. It owns what is reported later.
struct Visit : Object {
    std::optional<Promise<>> referrerRead; ///< settles either way
    std::string loadType = "CACHE";        ///< the packs on the device were up to date
    std::set<std::string> loadedParts;
    int64_t sessionFromMs = 0;      ///< since the start
    std::optional<double> leftAtMs; ///< by the wall clock, which also runs while the device sleeps
};

Visit& visit() {
    return runState<Visit>();
}

/// The store's referrer is the query of the link that led to the installation, or just a name.
void keepReferrer(const std::string& referrer) {
    if (referrer.empty())
        return;
    Stat::invokeParams(Value::object({{"referrer", referrer}}));
    try {
        Stat::invokeParams(Utils::parseURLParams(referrer));
    } catch (const std::exception& error) {
        Log::w("[Stat]", "Error Parse Install Referrer", error);
    }
}

void reportInstall() {
    if (CachedSharedManager::hasSetting(SharedManager::KEY_STAT_POSTBACK, KeltoSender::INSTALL))
        return;
    CachedSharedManager::setSetting(SharedManager::KEY_STAT_POSTBACK, KeltoSender::INSTALL, true);
    const Value context = Stat::getStatSettings();
    StatService::toKelto(KeltoSender::INSTALL, context);
    StatService::toDeltaDNA("install", context);
}

/// On a device that has played before, the launch may still bring a new player.
bool isInstall() {
    return appState().isInstall || LaunchVarsHelper::userIsNew() != 0;
}

Value audience() {
    Value fields = Value::object({{"friendsCount", FriendsAllList::allFriends().size()}});
    if (const SocApiUser* profile = OxaSocApi::socApiUser())
        fields.set("sex", profile->sex).set("age", profile->getAge()).set("country", profile->country);
    return fields;
}

} // namespace

std::string Stat::KELTO_STAT_APP_ID() {
    return Config::getText("kelto_stat_app_id");
}

std::string Stat::KELTO_STAT_URL() {
    return Config::getText("kelto_stat_url");
}

std::string Stat::STAT_DELTA_DNA_KEY() {
    return Config::getText("delta_dna_key");
}

std::string Stat::STAT_DELTA_DNA_URL() {
    return Config::getText("delta_dna_url");
}

void Stat::initMobileReferrer() {
    if (visit().referrerRead || CachedSharedManager::hasSetting(SharedManager::KEY_STAT_INSTALL, "referrer"))
        return;
    const DeferredTimeout<> read(REFERRER_TIMEOUT_MS);
    visit().referrerRead = read.promise();
    services().ids().referrer().then(
        [read](const std::string& referrer) {
            keepReferrer(referrer);
            read.resolve();
        },
        [read](const std::string& reason) { read.reject(reason); }, &visit());
}

void Stat::initAppsFlyer() {
    Log::i("[Stat]", "AppsFlyer Is Not Supported On This Device");
}

void Stat::initKeltoStat(Text userId, Text appKey, Text secret, Text url) {
    StatService::openKelto({.userId = userId, .appKey = appKey, .secret = secret, .url = url});
}

void Stat::initDeltaDNA(Text key, Text userId, Text url, Text platform) {
    StatService::openDeltaDNA({.key = key, .userId = userId, .url = url, .platform = platform});
}

void Stat::init() {
    playerHost().coinsNoneLeft = coinsNoneLeft;
    playerHost().unlockFeature = unlockFeature;
    StatService::setStorageService(std::make_unique<SharedStorageService>(SharedManager::KEY_STAT_TRACKS));
    StatService::start(make<NetworkStatusProvider>());
}

void Stat::allowSharely() {
    StatService::openAppEvents();
}

void Stat::appInstall() {
    if (visit().referrerRead)
        visit().referrerRead->then([] { reportInstall(); }, [] { reportInstall(); }, &visit());
    else
        reportInstall();
}

void Stat::invokeParams(const Value& params) {
    for (const char* key : ATTRIBUTION_KEYS)
        if (params[key].truthy())
            CachedSharedManager::setSetting(SharedManager::KEY_STAT_INSTALL, key, params[key].toText());
}

Value Stat::getStatSettings() {
    return Utils::extend({}, {CachedSharedManager::getData(SharedManager::KEY_STAT_INSTALL),
                              Value::object({{"appVersion", VersionGame::getVersion()},
                                             {"platform", VersionGame::getPlatform()},
                                             {"device", MobileDevicePropertiesUtil::model()},
                                             {"language", LangManager::sysLanguage()},
                                             {"installId", MobileDevicePropertiesUtil::getNID()},
                                             {"advertisingId", identifiers().idfa},
                                             {"network", OxaSocApi::network()},
                                             {"networkUserId", OxaSocApi::network_user_id()},
                                             {"userLevel", player().mirel_level()}})});
}

void Stat::changeloadType() {
    visit().loadType = CachedSharedManager::getSetting(SharedManager::KEY_STAT, LOADER_TYPE).orElse("INSTALL").toText();
    CachedSharedManager::setSetting(SharedManager::KEY_STAT, LOADER_TYPE, "UPDATE");
}

void Stat::setLoadProgress(Text part, double fraction) {
    if (fraction >= 1 && visit().loadedParts.insert(part).second)
        StatService::toDeltaDNA("loadStep", Value::object({{"loadStep", part}, {"loadTimeMs", appTimer()}}));
}

void Stat::loadFinished() {
    StatService::toDeltaDNA("loadFinished",
                            Value::object({{"loadType", visit().loadType}, {"loadTime", appState().loadTime}}));
}

void Stat::appLaunch() {
    Value fields = Utils::extend(getStatSettings(), {audience()});
    fields.set("isInstall", isInstall()).set("loadTime", appState().loadTime);
    StatService::toKelto("launch", fields);
    StatService::toDeltaDNA("gameStarted", fields);

    LevelTimes::instance().watchScreens();
    const auto reportFrameRate = [] {
        StatService::toDeltaDNA("frameRate", Value::object({{"fps", FPSCounter::fps()}}));
    };
    if (appTimer() >= FRAME_RATE_AT_MS)
        reportFrameRate();
    else
        after(static_cast<double>(FRAME_RATE_AT_MS - appTimer()), reportFrameRate, &visit());
}

void Stat::sessionStart() {
    const auto leftAtMs = std::exchange(visit().leftAtMs, std::nullopt);
    if (!leftAtMs || wallMs() - *leftAtMs < SESSION_PAUSE_MS)
        return;
    visit().sessionFromMs = appTimer();
    StatService::newDeltaDNASession();
    StatService::toDeltaDNA("sessionStarted",
                            Value::object({{"isInstall", isInstall()}, {"loadTime", appState().loadTime}}));
}

void Stat::sessionEnd() {
    if (visit().leftAtMs)
        return;
    visit().leftAtMs = wallMs();
    StatService::toDeltaDNA("sessionEnded", Value::object({{"seconds", (appTimer() - visit().sessionFromMs) / 1000}}));
}

void Stat::ingameLoadStarted(Text type) {
    StatService::toDeltaDNA("ingameLoadStarted", Value::object({{"ingameLoadType", type}}));
}

void Stat::mapLoaded(int seconds, Text type) {
    StatService::toDeltaDNA("mapLoaded", Value::object({{"mapLoadTime", seconds}, {"mapLoadType", type}}));
}

void Stat::uiInteraction(Text location, Text action, Text type, Text name) {
    StatService::toDeltaDNA(
        "uiInteraction",
        Value::object({{"UILocation", location}, {"UIAction", action}, {"UIType", type}, {"UIName", name}}));
}

} // namespace game
