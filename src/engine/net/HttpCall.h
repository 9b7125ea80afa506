#pragma once

#include "engine/base/Bytes.h"
#include "engine/net/HttpHeaders.h"

#include <functional>
#include <string>

namespace eng {

/// A request as it goes out: plain values, the form already in the address or the body.
struct HttpCall {
    std::string url;
    std::string method; ///< in upper case
    HttpHeaders headers;
    std::string body;
    double idleTimeoutMs = 0;
    bool follow = true;
    double maxBytes = 0;

    /// A field of the query or of a form in the body, decoded; "" when there is none.
    std::string field(std::string_view name) const;
};

/// What a route answers in place of a server: `{.status = 404, .body = toBytes("no")}`.
struct HttpReply {
    double afterMs = 0;
    int status = 200;
    HttpHeaders headers;
    Bytes body;
    int error = 0;      ///< one of `HttpError`; only one that is broken off or too large has a status and a body
    bool never = false; ///< leaves the request to its idle timeout
    /// Above 0, the body drips: so many bytes at once, with `pieceMs` between the pieces.
    size_t pieceBytes = 0;
    double pieceMs = 0;
};

using HttpRoute = std::function<HttpReply(const HttpCall&)>;

} // namespace eng
