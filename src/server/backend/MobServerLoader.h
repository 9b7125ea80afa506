#pragma once

#include "engine/time/Promise.h"
#include "server/Answer.h"
#include "server/replies/Meanwhile.h"

#include <optional>
#include <string>

namespace eng {
class HttpEvent;
class HttpRequest;
} // namespace eng

namespace game {

/// One request to the save backend, which keeps the progress of players without a social login. It takes the whole save
/// there, and brings back the time, a save that has come further, the country and news. It is neither queued nor tried
/// again, and lives by itself until it has ended.
class MobServerLoader : public Object {
public:
    static constexpr double TIME_FOR_PING = 5000; ///< ms of silence that fail it
    static constexpr double CALL_TIMEOUT = 15'000;

    struct Order {
        std::string method;
        bool force = false; ///< the backend must take this save; `onDone` is not called
        std::string social;
        OnDone onDone; ///< a turn after a reply of any kind was handled
        OnDone onError;
    };

    /// On a social network nothing is sent, and nobody is called.
    static void send(Order order);
    /// A method of its own, without the save.
    static Promise<Value> call(const std::string& method, const Value& params);

    explicit MobServerLoader(Order order);
    ~MobServerLoader() override;

private:
    void start();
    Value variables() const;
    void restartTimer();
    void onComplete(HttpEvent& event);
    void takeReply(const Value& reply) const;
    void fail();
    void end();

    Order _order;
    int _number; ///< among all requests of the run
    std::string _logName;
    std::string _network;  ///< whose save it carries
    std::int64_t _askedAt; ///< by the device's clock
    std::optional<Meanwhile> _meanwhile;
    Ref<HttpRequest> _request;
    int _timer = 0;
};

} // namespace game
