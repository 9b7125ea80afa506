#pragma once

#include "engine/base/Dispatcher.h"
#include "engine/formats/Value.h"
#include "engine/net/HttpEvent.h"

#include <functional>
#include <string>

namespace eng {

/// One question to a server. Set the fields, listen for the `HttpEvent`s and send it; while it runs it lives by itself.
/// No event comes inside `send()`. A status outside 200..299 ends in "ioError", after "status" and "progress".
class HttpRequest : public Dispatcher {
public:
    explicit HttpRequest(std::string address = {}) : url(std::move(address)) {}
    void dispose() override;

    /// With the fields as they are now. A request that is running starts again.
    void send();
    /// No further event, in any state.
    virtual void close();
    /// From `send()` to its end or `close()`.
    virtual bool running() const { return _transfer != 0; }

    std::string url;
    std::string method = "GET"; ///< in either case
    HttpHeaders headers;
    std::string body;
    Value form;                   ///< an object: the query of a GET, otherwise the body
    double idleTimeoutMs = 30000; ///< the longest silence, connecting included
    bool follow = true;           ///< redirects, at most 5
    double maxBytes = 256 << 20;  ///< of the reply, unpacked

protected:
    /// The whole body has arrived: raises "complete".
    virtual void complete(HttpEvent& event) { dispatch(event); }

private:
    friend class Http;

    int _transfer = 0;
};

/// Answers true when any status arrives from the address, false when none does in time. Closing the request ends it
/// without an answer.
Ref<HttpRequest> probe(std::string url, double timeoutMs, std::function<void(bool reached)> onAnswer,
                       Object* owner = nullptr);

} // namespace eng
