#include "app/boot/ConfigLoader.h"

#include "analytics/Statistic.h"
#include "core/config/Config.h"
#include "core/config/IpManager.h"
#include "core/config/VersionGame.h"
#include "core/log/BugReporter.h"
#include "core/log/Secrets.h"
#include "core/log/SimpleLogger.h"
#include "core/net/NetworkUtil.h"
#include "core/util/FileUtil.h"
#include "engine/formats/FormatError.h"
#include "engine/formats/Json.h"
#include "engine/formats/Numbers.h"
#include "engine/io/Files.h"
#include "engine/services/Alerts.h"
#include "engine/time/Clock.h"

namespace game {
namespace {

constexpr double HOUR_MS = 3'600'000;

/// Undefined, with the complaint in the log, for a text that the game could not start with.
Value parseDocument(const std::string& text, const char* complaint) {
    std::string reason = "no \"soc\"";
    try {
        if (Value document = parseJson(text); document["soc"].isObject())
            return document;
    } catch (const FormatError& error) {
        reason = error.message();
    }
    SimpleLogger::e(concat(Config::LOG_CH, complaint, Secrets::hideInText(text), " (", reason, ")"));
    return {};
}

/// One that is too old only when there is no other: it makes the start ask the server, whatever the device says of the
/// network.
Value storedDocument() {
    Value tooOld;
    for (const std::string& file : {std::string(Config::CONFIG_JSON), FileUtil::backupOf(Config::CONFIG_JSON)}) {
        const std::optional<std::string> text = files().readText(file);
        const Value document = text ? parseDocument(*text, "::parseConfig - Error parse input JSON data: ") : Value();
        if (!document.isUndefined() && !ConfigLoader::isTooOld(document, VersionGame::build))
            return document;
        if (!document.isUndefined())
            tooOld = document;
    }
    return tooOld;
}

} // namespace

bool ConfigLoader::isTooOld(const Value& document, const std::string& build) {
    const Value version = document["VERSION"];
    if (version.isText())
        return version.asText() < build;
    return version.isNumber() && version.toNumber() < Value(build).toNumber();
}

void ConfigLoader::load(const std::string& address) {
    Statistic::trackStatistic("preloaderConfig");
    if (address.empty())
        BugReporter::errorReport(concat(Config::LOG_CH, "::load - ConfigURL is empty"));
    _url = concat(address, "?v=", roundHalfUp(wallMs() / HOUR_MS), "&b=1.3.1");
    loadConfigMobile();
}

void ConfigLoader::loadConfigMobile(bool force) {
    const bool reachable = NetworkUtil::checkNetworkConnection();
    SimpleLogger::i(concat(Config::LOG_CH, "::loadConfigData - checkInternetConnect: ", reachable));
    if (!reachable && !force)
        return loadMobileConfigFromFS();
    _request = make<URLRequestLoader>(
        _url, [this](Bytes reply) { onConfigLoadCompete(std::move(reply)); }, [this] { loadMobileConfigFromFS(); });
    _request->load();
}

void ConfigLoader::showNoConnectionAlert() {
    if (_alert == 0)
        _alert = alert(
            "No internet connection for load updates", "Need internet connection", "OK", [this] { _alert = 0; }, this);
}

void ConfigLoader::dispose() {
    alerts().withdraw(_alert);
    Object::dispose();
}

void ConfigLoader::onConfigLoadCompete(Bytes reply) {
    SimpleLogger::i(concat(Config::LOG_CH, "::onConfigLoadCompete - Loaded Settings"));
    const Value document = parseDocument(textOf(reply), "::onConfigLoadCompete - Error Parse recieved LOG: ");
    if (document.isUndefined())
        return loadMobileConfigFromFS();
    if (isTooOld(document, VersionGame::build)) {
        SimpleLogger::e(concat(Config::LOG_CH, "::onConfigLoadCompete - Wrong Config Version: ", document["VERSION"]));
        return loadMobileConfigFromFS();
    }
    const auto onWritten = [this, document](bool written) {
        if (!written)
            SimpleLogger::e(concat(Config::LOG_CH, "::onConfigLoadCompete - Cannot store ", Config::CONFIG_JSON));
        apply(document);
    };
    FileUtil::writeFile(Config::CONFIG_JSON, reply, 0, onWritten, {}, this);
    files().writeLater(FileUtil::backupOf(Config::CONFIG_JSON), std::move(reply));
}

void ConfigLoader::loadMobileConfigFromFS() {
    SimpleLogger::i(concat(Config::LOG_CH, "::loadConfigData - loadMobileConfigFromFS"));
    if (const Value document = storedDocument(); !document.isUndefined())
        return apply(document);
    showNoConnectionAlert();
    after(
        RETRY_MS, [this] { loadConfigMobile(); }, this);
}

void ConfigLoader::apply(const Value& document) {
    SimpleLogger::i(concat(Config::LOG_CH, "::parseConfig - ", writeJson(document, Secrets::hideField)));
    Statistic::trackStatistic("preloaderConfigLoaded");
    if (document["URL_PREFIX"].isText())
        IpManager::setURL_PREFIX(document["URL_PREFIX"].asText());
    for (const auto& [key, value] : document.entries())
        Config::setSetting(key, value);
    _onLoaded(document);
}

} // namespace game
