#pragma once

#include "engine/base/Object.h"
#include "engine/net/HttpCall.h"

#include <concepts>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace eng {

class CurlTransport;
class HttpEvent;
class HttpRequest;
struct HttpOutcome;

/// Carries all requests: 16 at once, the rest in order of sending. An address with a route is answered by that route.
/// Any other goes to the network; in simulated time it finds no connection.
class Http {
public:
    Http();
    ~Http();

    // For tests. The longest prefix wins; a route for the same prefix replaces the earlier one.
    template <std::invocable<const HttpCall&> Answer>
    void route(std::string prefix, Answer answer) {
        _routes[std::move(prefix)] = std::move(answer);
    }
    void route(std::string prefix, HttpReply always);
    /// The requests that went out, in simulated time.
    const std::vector<HttpCall>& log() const { return _log; }
    void clearLog() { _log.clear(); }

private:
    friend class HttpRequest;
    friend class CurlTransport;

    struct Transfer {
        Ref<HttpRequest> request;
        HttpCall call;
        bool started = false;
        int timer = 0; ///< of a route's answer
    };

    // What a request asks for.
    int enqueue(HttpRequest& request, HttpCall call);
    void drop(int transfer);

    // Going out.
    void startWaiting();
    void start(int transfer);
    void askRoute(int transfer, const HttpCall& call, const HttpRoute& route);
    void play(int transfer, HttpReply reply, double maxBytes);
    void playBody(int transfer, HttpReply reply, size_t arrived);
    const HttpRoute* routeFor(const std::string& url) const;

    // What comes back. All of it is ignored for a transfer that was dropped.
    void statusArrived(int transfer, int code);
    void bytesArrived(int transfer, double loaded, double total);
    void ended(int transfer, HttpOutcome outcome);
    void tell(int transfer, HttpEvent& event);

    std::map<int, Transfer> _transfers; ///< by number, so in order of sending
    int _lastTransfer = 0;
    std::map<std::string, HttpRoute> _routes;
    std::vector<HttpCall> _log;
    std::unique_ptr<CurlTransport> _network; ///< made for the first request that needs it
};

Http& http();

} // namespace eng
