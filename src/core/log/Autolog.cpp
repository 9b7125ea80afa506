#include "core/log/Autolog.h"

#include "core/config/VersionGame.h"
#include "core/log/DiagnosticsHost.h"
#include "core/log/HelpFunctions.h"
#include "core/log/Log.h"
#include "core/log/Logger.h"
#include "core/log/Secrets.h"
#include "engine/base/RunState.h"
#include "engine/net/HttpRequest.h"
#include "engine/time/Clock.h"

#include <deque>

namespace game {
namespace {

constexpr int64_t MINUTE_MS = 60'000;
constexpr const char* REPORT_NETWORK = "dev_fb";

struct Reports {
    /// Counts one more post, unless the last minute has had its share.
    bool takeTurn() {
        while (!postedAtMs.empty() && nowMs() - postedAtMs.front() >= MINUTE_MS)
            postedAtMs.pop_front();
        if (postedAtMs.size() >= Autolog::MAX_REPORTS_PER_MINUTE)
            return false;
        postedAtMs.push_back(nowMs());
        return true;
    }

    std::string url;
    std::string userId;
    Autolog::ScreenShot screenShot;
    std::deque<int64_t> postedAtMs;
    bool reporting = false;
};

/// Returns the tag of the report.
std::string logFailure(std::string_view callerTag, const std::exception* error) {
    const std::string tag = concat("mobile_", VersionGame::getVersion(), "-", callerTag);
    Log::i("[Autolog]::sendLogToServer -", tag);
    const std::string stack = HelpFunctions::getStackTrace(error);
    if (error)
        Log::e(tag, error->what(), stack.empty() ? "null" : stack);
    if (stack.empty())
        return tag;
    Log::e("[Autolog]::sendLogToServer - ", stack);
    return tag + "_dbg";
}

void post(const Reports& reports, const std::string& tag) {
    const std::string dump = Secrets::hideNamed(DiagnosticsHost::instance().applicationDump());
    const std::string log = Log::getLoggerData().log + "\n" + dump;
    const auto request = make<HttpRequest>(reports.url);
    request->method = "POST";
    request->form = Value::object({{"log", Logger::abridged(log, Autolog::MAX_LOG_BYTES)},
                                   {"user_id", reports.userId},
                                   {"network", REPORT_NETWORK},
                                   {"tag", tag}});
    if (reports.screenShot)
        request->form.set("screen", reports.screenShot(0.75, 0, 40));
    request->send();
}

} // namespace

void Autolog::sendLogToServer(std::string_view tag, const std::exception* error) {
    Reports& reports = runState<Reports>();
    if (std::exchange(reports.reporting, true))
        return;
    try {
        const std::string reportTag = logFailure(tag, error);
        // Posted or not, the failure must be on disk in case the process does not survive it.
        Log::writeBufferToFile();
        if (!reports.url.empty() && reports.takeTurn())
            post(reports, reportTag);
    } catch (const std::exception& own) {
        Log::e(LOG_CH, "report lost:", own);
    } catch (...) {
        Log::e(LOG_CH, "report lost");
    }
    reports.reporting = false;
}

void Autolog::setEndpoint(std::string url, std::string reportUserId) {
    runState<Reports>().url = std::move(url);
    runState<Reports>().userId = std::move(reportUserId);
}

void Autolog::setGetScreenShotBase64(ScreenShot hook) {
    runState<Reports>().screenShot = std::move(hook);
}

} // namespace game
