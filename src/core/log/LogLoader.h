#pragma once

#include "core/log/Log.h"
#include "engine/base/Bytes.h"
#include "engine/base/Object.h"

#include <functional>
#include <string>

namespace eng {
class HttpEvent;
class HttpRequest;
} // namespace eng

namespace game {

/// Sends both log files to support as a zip archive, one upload at a time. The endpoint answers with a link to the
/// stored report, which goes into a mail for the player to send.
class LogLoader : public Object {
public:
    static constexpr const char* LOG_CH = "[LogLoader]";
    static constexpr int MAX_NUM_TRY_TO_UPLOAD = 3; ///< attempts after the first
    static constexpr double MAX_TIMEOUT = 20'000;   ///< of one attempt, which is then the last

    /// What `Log::sendReport` does: spinner, internet check, upload.
    void sendReport(std::function<void()> callback);

    // The upload alone. The callback comes once, however it ends.
    void workStart() { _workDone = false; }
    void doWork(const LogData& data, std::function<void()> callback);
    bool workDone() const { return _workDone; }

private:
    void startReport(std::function<void()> callback);
    void sendAttempt();
    void endAttempt();
    void onStatus(HttpEvent& event);
    void onProgress(HttpEvent& event);
    void onFailure(HttpEvent& event);
    void onComplete(HttpEvent& event);
    void endAsFailed();
    void callBack();

    std::string _url;
    Bytes _archive;
    Ref<HttpRequest> _request; ///< of the running attempt
    std::function<void()> _callback;
    int _failures = 0;
    int _timer = 0;
    bool _workDone = true;
};

} // namespace game
