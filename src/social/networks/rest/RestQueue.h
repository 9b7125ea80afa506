#pragma once

#include "core/Prelude.h"
#include "engine/base/Callback.h"
#include "engine/formats/Value.h"

#include <deque>
#include <functional>
#include <string>

namespace eng {
class HttpEvent;
class HttpRequest;
} // namespace eng

namespace game {

/// Calls to a network's REST interface, as GET requests whose replies are JSON: one at a time, in order, none twice.
/// Addresses carry tokens and replies name people, so the log gets neither.
class RestQueue : public Object {
public:
    static constexpr double TIMEOUT_MS = 15'000;

    using OnReply = Callback<const Value&>;
    struct Call {
        std::string method;
        Value parameters;
        OnReply callback;
        OnReply failure; ///< with the body of the error when that is JSON, else with undefined
    };
    /// Gives the whole address of a call when its turn has come, so that it is signed with the keys of that moment.
    using Addresser = std::function<std::string(const std::string& method, const Value& parameters)>;

    RestQueue(const char* logChannel, Addresser addressOf);
    ~RestQueue() override;

    /// One that a callback adds is sent after that has returned.
    void add(Call call);
    /// Drops all calls without an answer.
    void clear();

private:
    void sendFirst();
    void onEnd(HttpEvent& event);
    void finishFirst(OnReply answer, const Value& reply);
    void stop();

    const char* _logChannel;
    Addresser _addressOf;
    std::deque<Call> _calls; ///< the first one is on its way
    Ref<HttpRequest> _request;
    int _timer = 0;
};

} // namespace game
