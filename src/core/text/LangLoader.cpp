/*
 * Downloads one token file, parses it and adds its texts to LangManager. Transport errors and
 * unreadable replies both lead to retry, which sends a new request or gives up. Success and final
 * failure both go through finish, which disposes of the loader and sends the event.
 */
#include "core/text/LangLoader.h"

#include "core/log/SimpleLogger.h"
#include "core/text/LangEvent.h"
#include "core/text/LangManager.h"
#include "engine/formats/Xml.h"
#include "engine/net/HttpEvent.h"
#include "engine/net/HttpRequest.h"
#include "engine/time/Clock.h"

namespace game {
namespace {

constexpr double IDLE_TIMEOUT_MS = 3000;
constexpr double WATCHDOG_MS = 3000;

} // namespace

void LangLoader::made() {
    // loadLang does not keep the reference that make returns, so the loader has to hold itself.
    holdSelf(true);
    request();
}

void LangLoader::request() {
    // The watchdog only notes a slow load; the request's own limit ends a silent one.
    _watchdog = after(
        WATCHDOG_MS, [] { SimpleLogger::e("[LangManager]::onPingTimeout"); }, this);
    const auto download = make<HttpRequest>(_url);
    download->idleTimeoutMs = IDLE_TIMEOUT_MS;
    download->on(HttpEvent::COMPLETE, this, [this](HttpEvent& event) { onArrival(event.text()); });
    download->on(HttpEvent::IO_ERROR, this, [this] { onFailure("errorLoadingLang"); });
    download->on(HttpEvent::SECURITY_ERROR, this, [this] { onFailure("errorSecurityLoadingLang"); });
    download->send();
}

void LangLoader::onArrival(const std::string& reply) {
    // Cancelled before a retry, because the next request overwrites _watchdog with its own timer.
    cancel(_watchdog);
    XmlNode file;
    try {
        file = parseXml(reply);
    } catch (const std::exception& error) {
        SimpleLogger::e("[LangManager]::loadCompleteHandler", Log::optimize(reply), error);
        return retry();
    }
    SimpleLogger::i("[LangManager] endLoading language:", _lang);
    // The texts go in before the event, so that listeners already find them.
    LangManager::addLangXML(file, _lang);
    finish(LangEvent::LOAD_LANG);
}

void LangLoader::onFailure(const char* step) {
    SimpleLogger::i(concat("[LangManager]::", step, ". language:"), _lang, "url:", _url);
    cancel(_watchdog);
    retry();
}

void LangLoader::retry() {
    SimpleLogger::i("LangManager reloadLang. language:", _lang, "url:", _url);
    // Failures one and two ask again; the third gives 3 < 3 and ends in the error event.
    if (++_failures < LangManager::MAX_COUNT_ATTEMPTS)
        return request();
    SimpleLogger::e(" ERROR LOADING LANG: language", _lang, "url", _url);
    finish(LangEvent::LOAD_LANG_ERROR);
}

void LangLoader::finish(const char* eventType) {
    dispose();
    LangManager::eventDispatcher().dispatch(LangEvent(eventType, _lang));
}

} // namespace game
