#include "core/log/LogLoader.h"

#include "core/config/Config.h"
#include "core/log/DiagnosticsHost.h"
#include "core/log/Email.h"
#include "core/log/Logger.h"
#include "core/net/NetworkChecker.h"
#include "engine/base/Error.h"
#include "engine/formats/ZipWriter.h"
#include "engine/net/HttpEvent.h"
#include "engine/net/HttpRequest.h"
#include "engine/time/Clock.h"

namespace game {
namespace {

constexpr double SPINNER_ROLL_SECONDS = 1.5;
constexpr double SPINNER_BACK_ALPHA = 0.1;
constexpr double START_DELAY_MS = 1000;
constexpr double IDLE_TIMEOUT_MS = 1'200'000;
constexpr size_t SHORTEST_URL = 5;

Bytes archiveOf(const LogData& data) {
    ZipWriter zip;
    zip.add(Logger::FILE_NAME, concat(data.oldLog, "--------------- END OLD LOG -----------------\n", "\n\n\n\n",
                                      "-------------- START NEW LOG ----------------\n", data.log,
                                      "--------------- END NEW LOG -----------------\n"));
    return zip.finish();
}

void removeSpinner() {
    DiagnosticsHost::instance().removeSpinner();
}

} // namespace

void LogLoader::sendReport(std::function<void()> callback) {
    DiagnosticsHost::instance().addSpinner(SPINNER_ROLL_SECONDS, SPINNER_BACK_ALPHA, "Send Log To Support");
    NetworkChecker::checkNetwork(true).then([this, callback] { startReport(callback); }, removeSpinner, this);
}

void LogLoader::startReport(std::function<void()> callback) {
    if (!_workDone)
        return; // the running upload removes the spinner
    workStart();
    const auto onEnd = [callback] {
        if (callback)
            guarded(callback);
        removeSpinner();
    };
    after(
        START_DELAY_MS, [this, onEnd, data = Log::getLoggerData()] { doWork(data, onEnd); }, this);
}

void LogLoader::doWork(const LogData& data, std::function<void()> callback) {
    _callback = std::move(callback);
    _failures = 0;
    const Value url = Config::getSetting("log", false);
    _url = url.asText();
    if (_url.size() < SHORTEST_URL) {
        Log::e("[LogLoader]::doWork - construct not available Connection.REPORT_URL, value =", url);
        _workDone = true;
        return callBack();
    }
    workStart();
    _archive = archiveOf(data);
    sendAttempt();
}

void LogLoader::sendAttempt() {
    Log::i("[LogLoader]::sendToLogServer - Sending report to:", _url);
    Log::i("[LogLoader]::enableListener");
    _timer = after(
        MAX_TIMEOUT,
        [this] {
            endAttempt();
            endAsFailed();
        },
        this);
    _request = make<HttpRequest>(_url);
    _request->method = "POST";
    _request->headers["Content-type"] = "application/octet-stream";
    _request->idleTimeoutMs = IDLE_TIMEOUT_MS;
    _request->body = asText(_archive);
    _request->on(HttpEvent::STATUS, this, &LogLoader::onStatus);
    _request->on(HttpEvent::PROGRESS, this, &LogLoader::onProgress);
    _request->on(HttpEvent::COMPLETE, this, &LogLoader::onComplete);
    _request->on(HttpEvent::IO_ERROR, this, &LogLoader::onFailure);
    _request->on(HttpEvent::SECURITY_ERROR, this, &LogLoader::onFailure);
    _request->send();
}

void LogLoader::endAttempt() {
    Log::i("[LogLoader]::disableListener");
    cancel(_timer);
    discard(_request);
}

void LogLoader::onStatus(HttpEvent& event) {
    if (event.code == 200)
        return;
    Log::add("[LogLoader] onHttpResponseStatus - HTTP status:", event.code);
    onFailure(event);
}

void LogLoader::onProgress(HttpEvent& event) {
    Log::i("[LogLoader]::onProgressHandler - progress =", event.loaded / event.total);
}

void LogLoader::onFailure(HttpEvent& event) {
    Log::e("[LogLoader]::onIOError - error =", event, event.message);
    endAttempt();
    if (++_failures <= MAX_NUM_TRY_TO_UPLOAD)
        return sendAttempt();
    Log::add(concat(LOG_CH, "MAX_NUM_TRY_TO_UPLOAD"));
    endAsFailed();
}

void LogLoader::onComplete(HttpEvent& event) {
    Log::i("[LogLoader]::sentToLogServer - Report sent to:", _url);
    endAttempt();
    Email::sendBugReport(event.text());
    callBack();
    _workDone = true;
}

void LogLoader::endAsFailed() {
    Log::i("[LogLoader]::callbackError");
    callBack();
    NetworkChecker::getNetworkAvailable(true);
    _workDone = true;
}

void LogLoader::callBack() {
    _archive = {};
    if (const auto callback = std::exchange(_callback, nullptr))
        guarded(callback);
}

} // namespace game
