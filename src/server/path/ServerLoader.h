#pragma once

#include "engine/base/Object.h"
#include "server/Answer.h"

#include <cstdint>
#include <string>

namespace eng {
class HttpEvent;
class HttpRequest;
} // namespace eng

namespace game {

/// One request to the game server: JSON goes out in Base64, and a text comes back in Base64. All of them share one
/// queue, which holds them, and only its head is on its way. A broken transfer is tried again; silence is not.
class ServerLoader : public Object {
public:
    static constexpr double TIME_FOR_PING = 5000; ///< ms of silence, unless a request names its own
    static constexpr int MAX_RETRY = 5;           ///< attempts in all

    /// Exactly one of the answers comes, and never inside `load`, unless the request cannot be sent at all.
    ServerLoader(std::string url, const std::string& json, Answer<const std::string&> onDone, OnError onError,
                 double timeoutMs = 0);
    ~ServerLoader() override;

    /// Takes its place in the queue.
    void load();
    /// Fails it with "Cancel".
    void cancel();
    /// From its first attempt to its end.
    bool loading() const { return _loading; }
    std::string toString() const;

private:
    void made() override;

    void attempt();
    void restartTimer();
    void stopTimer();
    void onComplete(HttpEvent& event);
    void onTransferError(HttpEvent& event);
    void fail(const std::string& reason);
    void finish(Answer<const std::string&> answer, const std::string& text);
    static void startNextSoon();

    int _number;
    Ref<HttpRequest> _request;
    Answer<const std::string&> _onDone;
    OnError _onError;
    double _timeoutMs;
    int _timer = 0;
    int _tries = 0; ///< that have failed
    bool _loading = false;
    std::int64_t _startTime = 0; ///< of the last attempt
};

} // namespace game
