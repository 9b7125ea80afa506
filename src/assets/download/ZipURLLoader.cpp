/*
 * Runs one download attempt at a time and passes the finished body to `saveZip`. `load` wires the
 * request's events and starts a watchdog, which first waits for any bytes and then checks the
 * pace. Errors, timeouts and a refused pack meet in `fail`, which closes the attempt and tells the
 * updater; success ends in `onStored`. While a pack is being stored, it is counted in the
 * updater's `zipUnpackInProcess`.
 */
#include "assets/download/ZipURLLoader.h"

#include "assets/download/SaveZip.h"
#include "assets/loading/PackLimits.h"
#include "core/log/Log.h"
#include "core/util/FileUtil.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"

namespace game {

namespace {

constexpr int HTTP_OK = 200;
constexpr size_t RULE_LENGTH = 55;

} // namespace

ZipURLLoader::ZipURLLoader(PackUpdater& updater, std::string zipURL, std::string filePath, std::string digest,
                           OnStored onStored)
    : _updater(updater), _zipURL(std::move(zipURL)), _filePath(std::move(filePath)), _digest(std::move(digest)),
      _onStored(std::move(onStored)) {
    Log::add("[ZipURLLoader]::ZipURLLoader -", _zipURL);
}

// After `dispose` both calls find nothing left to do.
ZipURLLoader::~ZipURLLoader() {
    endAttempt();
    setStoring(false);
}

void ZipURLLoader::load() {
    Log::add("[ZipURLLoader]::load -", _zipURL);
    // A second call drops the attempt under way, so two requests never feed the same counters.
    endAttempt();
    _request = make<HttpRequest>(_zipURL);
    _request->follow = false;
    _request->maxBytes = PackLimits::BYTES;
    _request->idleTimeoutMs = IDLE_TIMEOUT_MS;
    _request->on(HttpEvent::STATUS, this, &ZipURLLoader::onStatus);
    _request->on(HttpEvent::PROGRESS, this, &ZipURLLoader::onProgress);
    _request->on(HttpEvent::IO_ERROR, this, &ZipURLLoader::onIoError);
    _request->on(HttpEvent::SECURITY_ERROR, this, &ZipURLLoader::onSecurityError);
    _request->on(HttpEvent::COMPLETE, this, &ZipURLLoader::onComplete);
    _loaded = _received = 0;
    _watchdog = after(
        FIRST_BYTES_TIMEOUT_MS, [this] { onTimeout(); }, this);
    _request->send();
    _isLoading = true;
    _loadStartMs = nowMs();
}

void ZipURLLoader::onStatus(HttpEvent& event) {
    // Another status is only logged; a wrong body is refused later by its digest in `saveZip`.
    if (event.code == HTTP_OK)
        return;
    Log::add("[ZipURLLoader]::onHttpResponseStatus - HTTP status:", event.code);
    Log::add("[ZipURLLoader]::onHttpResponseStatus - event:", toText(event));
}

// From the first bytes on only a silence or a trickle ends the transfer, however large the pack is.
void ZipURLLoader::onProgress(HttpEvent& event) {
    _loaded = event.total;
    // While the old count is 0, the timer passes from the wait for first bytes to the pace check;
    // later events leave it alone.
    if (std::exchange(_received, event.loaded) == 0)
        watchPace();
}

void ZipURLLoader::watchPace() {
    cancel(_watchdog);
    // Compares with the count at the start of the span: from 100'000 bytes, 112'000 at its end
    // time out, while 115'000 begin a new span.
    const auto judge = [this, before = _received] {
        _received - before < LEAST_BYTES_A_SPAN ? onTimeout() : watchPace();
    };
    _watchdog = after(PACE_SPAN_MS, judge, this);
}

void ZipURLLoader::onTimeout() {
    Log::add("[ZipURLLoader]::onLoadZipTimeout - FAIL", _filePath);
    fail();
}

void ZipURLLoader::onIoError(HttpEvent& event) {
    Log::add("[ZipURLLoader]::onLoadZipIOError -", _filePath, "Error:", event.id, ":", event.message);
    Log::add("[ZipURLLoader]::onLoadZipIOError - Load:", _received, "/", _loaded);
    fail();
}

void ZipURLLoader::onSecurityError() {
    Log::add("[ZipURLLoader]::onLoadSecurityError -", _filePath);
    fail();
}

void ZipURLLoader::onComplete(HttpEvent& event) {
    _loaded = _received; // a server need not tell the size beforehand
    // The added second keeps the rate finite for an instant download; 4000 ms count as 5 seconds.
    const double seconds = static_cast<double>(nowMs() - _loadStartMs) / 1000 + 1;
    Log::add("[ZipURLLoader]::onLoadZipComplete -", _filePath, FileUtil::formatFileSize(_loaded),
             concat("(", seconds, "sec)"), FileUtil::formatFileSize(_loaded / seconds) + "/s",
             FileUtil::formatFileSize(static_cast<double>(files().freeBytes())));
    // Stops the watchdog too, which could otherwise report a timeout while the pack is being
    // stored.
    endAttempt();
    setStoring(true);
    const auto onSaved = [this](bool stored) {
        setStoring(false);
        stored ? onStored() : onNotStored();
    };
    saveZip(_filePath, _digest, std::move(event.body), onSaved, this);
}

void ZipURLLoader::onStored() {
    Log::add(std::string(RULE_LENGTH, '='));
    // Taken out of the member first, so it runs once at most and stays intact even if it disposes
    // the loader.
    if (const OnStored callback = std::exchange(_onStored, {}))
        callback(_loaded, *this);
}

void ZipURLLoader::onNotStored() {
    Log::add("[ZipURLLoader]::onUnZipError");
    fail();
}

void ZipURLLoader::fail() {
    // All state is reset before the updater hears of it, since it may call `load` again at once.
    endAttempt();
    _isLoading = false;
    _updater.checkNetwork();
}

void ZipURLLoader::endAttempt() {
    if (!_request)
        return;
    cancel(_watchdog);
    // The member is emptied before `close` runs, so a nested call returns at the check above.
    std::exchange(_request, nullptr)->close();
}

void ZipURLLoader::setStoring(bool storing) {
    // Only a change moves the counter, so repeated calls with false take the pack off once.
    if (std::exchange(_isStoring, storing) != storing)
        _updater.zipUnpackInProcess += storing ? 1 : -1;
}

void ZipURLLoader::dispose() {
    endAttempt();
    setStoring(false);
    Object::dispose();
}

} // namespace game
