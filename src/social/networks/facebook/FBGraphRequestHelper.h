#pragma once

#include "core/Prelude.h"
#include "engine/base/Callback.h"
#include "engine/formats/Value.h"

#include <string>

namespace game {

/// How a Graph request has ended.
struct GraphEvent {
    enum class Kind { Reply, Failure, Timeout };

    bool isReply() const { return kind == Kind::Reply; }
    /// The parsed object, or else the text read as JSON; undefined when there is neither.
    Value content() const;

    Kind kind = Kind::Timeout;
    Value object;     ///< of a reply
    std::string text; ///< JSON; a failure has it when the network sent one
    int errorCode = 0;
    std::string errorMessage = "Empty ErrorMessage";
};

/// One request to Facebook's Graph, which ends in exactly one of three callbacks. While it waits it lives by itself,
/// and hears only its own reply. What a reply says is never logged: it names people.
class FBGraphRequestHelper : public Object {
public:
    static constexpr double FB_REQUEST_TIMEOUT = 2500;

    using Handler = Callback<const GraphEvent&>;

    FBGraphRequestHelper(Handler onSuccess, Handler onFailed, Handler onTimeout);
    /// For a handler that tells the cases apart itself.
    explicit FBGraphRequestHelper(const Handler& onEnd) : FBGraphRequestHelper(onEnd, onEnd, onEnd) {}

    /// Once. `permission` is the one to publish that it needs; a time of 0 means FB_REQUEST_TIMEOUT.
    void request(const std::string& path, const std::string& method = "GET", const Value& params = {},
                 const std::string& permission = {}, double timeoutMs = 0);

    /// Reads the text with which the device's service refuses a request.
    static GraphEvent failureOf(const std::string& refusal);

private:
    void finish(Handler handler, const GraphEvent& event);

    Handler _onSuccess;
    Handler _onFailed;
    Handler _onTimeout;
    std::string _path;
    int _timer = 0;
};

} // namespace game
