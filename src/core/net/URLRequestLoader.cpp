/*
 * Downloads one address and hands the reply's bytes to a callback, guarded by two timers. load()
 * attaches the listeners before it sends; each progress event sets the silence timer anew, while
 * the deadline runs on from the start. Completion, an error event or either timer leads to end(),
 * which stops both timers and drops the request and the callbacks, so nothing further is reported.
 */
#include "core/net/URLRequestLoader.h"

#include "core/config/IpManager.h"
#include "core/log/BugReporter.h"
#include "core/log/SimpleLogger.h"
#include "engine/net/HttpRequest.h"
#include "engine/time/Clock.h"

namespace game {
namespace {

constexpr int HTTP_OK = 200;

// "//host/a" gets only the configured prefix, "host/a" gets the prefix and "//", and an address
// with "http:" or "https:" stays as it is.
std::string withScheme(std::string_view address) {
    if (address.starts_with("http:") || address.starts_with("https:"))
        return std::string(address);
    return concat(IpManager::URL_PREFIX(), address.starts_with("//") ? "" : "//", address);
}

} // namespace

URLRequestLoader::URLRequestLoader(std::string_view address, OnLoaded onLoaded, std::function<void()> onError,
                                   std::string method)
    : _url(withScheme(address)), _method(std::move(method)), _onLoaded(std::move(onLoaded)),
      _onError(std::move(onError)) {}

URLRequestLoader::~URLRequestLoader() {
    if (_request)
        _request->close();
}

void URLRequestLoader::dispose() {
    end();
    Object::dispose();
}

void URLRequestLoader::load() {
    SimpleLogger::i(concat(LOG_CH, "::load - ", _url));
    _request = make<HttpRequest>(_url);
    _request->method = _method;
    _request->follow = false;
    _request->on(HttpEvent::PROGRESS, this, &URLRequestLoader::onProgress);
    _request->on(HttpEvent::STATUS, this, &URLRequestLoader::onStatus);
    _request->on(HttpEvent::COMPLETE, this, &URLRequestLoader::onComplete);
    _request->on(HttpEvent::IO_ERROR, this, [this] { fail("::onLoadIOError", " - "); });
    _request->on(HttpEvent::SECURITY_ERROR, this, [this] { fail("::onLoadSecurityError", " url - "); });
    limitSilenceTo(TIMEOUT_MILISECOND);
    _deadline = after(
        DEADLINE_MS, [this] { fail("::onURLLoaderTimeout", " url - "); }, this);
    _request->send();
}

void URLRequestLoader::onProgress() {
    if (!std::exchange(_receiving, true))
        SimpleLogger::i(concat(LOG_CH, "::onLoadProgress - ", _url));
    limitSilenceTo(IDLE_TIMEOUT_MS);
}

void URLRequestLoader::onStatus(HttpEvent& event) {
    if (event.code != HTTP_OK)
        SimpleLogger::i(concat(LOG_CH, "::onHttpResponseStatus - HTTP status: ", event.code), toText(event));
}

void URLRequestLoader::onComplete(HttpEvent& event) {
    SimpleLogger::i(concat(LOG_CH, "::onLoadCompete - SUCCESS ", _url));
    // end() clears both callbacks, so this one is moved out first. The local also keeps the
    // function alive while it runs, even if it lets go of this loader.
    const OnLoaded onLoaded = std::move(_onLoaded);
    end();
    onLoaded(std::move(event.body));
}

// `reportInfix` shows up only in the report made when there is no `onError`.
void URLRequestLoader::fail(const char* handler, const char* reportInfix) {
    SimpleLogger::e(concat(LOG_CH, handler, " - FAIL ", _url));
    const std::function<void()> onError = std::move(_onError);
    end();
    if (!onError)
        BugReporter::errorReport(concat(LOG_CH, handler, reportInfix, _url));
    onError();
}

/// The request's own limit would count the wait for the first bytes too, which may be longer.
void URLRequestLoader::limitSilenceTo(double ms) {
    // The flag is read when the timer fires, not when it is set. If the first progress comes 8 s
    // after the start, the 10 s timer is replaced by one that fires at 11 s.
    const auto onSilence = [this] {
        _receiving ? fail("::onLoadIOError", " - ") : fail("::onURLLoaderTimeout", " url - ");
    };
    cancel(_silence);
    _silence = after(ms, onSilence, this);
}

void URLRequestLoader::end() {
    cancel(_silence);
    cancel(_deadline);
    discard(_request);
    _onLoaded = nullptr;
    _onError = nullptr;
}

} // namespace game
