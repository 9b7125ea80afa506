#include "state/ServerSettings.h"

#include "core/config/IpManager.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "core/util/Texts.h"
#include "engine/base/Error.h"
#include "engine/base/RunState.h"
#include "engine/services/Services.h"

namespace game {
namespace {

void readAddresses(ServerSettings& settings, const Value& config) {
    const Value social = config["soc"];
    settings.SOCIAL_BACKEND_OK = social["ok"].toText();
    settings.SOCIAL_BACKEND_MM = social["mm"].toText();
    settings.SOCIAL_BACKEND_VK = social["vk"].toText();
    settings.SOCIAL_BACKEND_FB = social["fb"].toText();
    settings.MOBILE_BACKEND = config["mobile"].toText();
    settings.POSTS_IMAGES_URL = config["posts"].toText();
    settings.PUSH_TOKEN_URL = config["token"].toText();
    settings.VERIFY_PURCHASE = config["verifyPurchase"].toText();
    settings.REPORT_URL = config["log"].toText();
    settings.REPORT_EMAIL = config["support_maillist_android_int"].toText();
    settings.FB_ACTION_URL = config["og"]["fb_action_url"].toText();
    settings.CROSS_PROMO_BANNER_URL = config["ingame_url"]["intl"]["android"].toText();
    settings.CROSS_PROMO_OFFER_URL = config["offer_url"]["intl"]["android"].toText();
    settings.CROSS_PROMO_OFFER_APP_ID = config["offer_app_id"]["intl"]["android"].toText();
}

void readProbes(ServerSettings& settings, const Value& config) {
    const Value staticHost = config["internet_static"];
    settings.PING_HOST = (staticHost.truthy() ? staticHost : config["internet"]).toText();
    Log::i(settings.PING_HOST.empty() ? "onInitFromConfig - No ping_host in CDN config"
                                      : "onInitFromConfig - Change PING_HOST: " + settings.PING_HOST);
    NetworkChecker::setPingURL(settings.PING_HOST);
}

void readBanner(ServerSettings& settings, const Value& config) {
    const Value banner = config["banner_data"];
    if (config.has("enable_banner") && config.has("banner_data")) {
        settings.BANNER_ENABLED = config["enable_banner"].truthy();
        if (settings.BANNER_ENABLED)
            settings.BANNER_DATA = banner;
    } else if (banner.has("android")) {
        settings.BANNER_DATA = banner["android"];
        settings.BANNER_ENABLED = settings.BANNER_DATA["enable_banner"].truthy();
    }
}

void readStoreLink(ServerSettings& settings, const Value& config) {
    if (!config.has("store_link"))
        return;
    settings.STORE_LINK = config["store_link"]["android"].toText();
    if (settings.STORE_LINK.empty())
        settings.STORE_LINK = concat("market://details?id=", services().device().appId);
}

} // namespace

ServerSettings& serverSettings() {
    return runState<ServerSettings>();
}

void ServerSettings::setConfig(const Value& config) {
    Log::i(concat("setConfig - URL version: ", config["VERSION"].orElse("NO").toText()));
    if (!config["soc"].isObject())
        throw Error("The configuration names no game servers (\"soc\")");

    const std::string prefix = config["URL_PREFIX"].toText();
    IpManager::setURL_PREFIX(prefix);
    IpManager::setLangURL(concat(prefix, "//", config["STATIC_SERVER"].toText(), "/", config["LANG_FOLDER"].toText()));

    ServerSettings& settings = serverSettings();
    readAddresses(settings, config);
    readProbes(settings, config);
    readBanner(settings, config);
    readStoreLink(settings, config);
    settings.INITIAL_USER = config["initial_user"];
    if (const std::string server = config["update"].toText(); !server.empty())
        settings.updateServerURL = containsText(server, "://") ? server : "http://" + server;
    Log::i(concat("onInitFromConfig - Use server: ", settings.updateServerURL));
}

} // namespace game
