#pragma once

#include "engine/base/Bytes.h"
#include "engine/net/HttpHeaders.h"

#include <string>

namespace eng {

/// How a transfer ended, in plain values that may cross threads. The status is not judged yet.
struct HttpOutcome {
    int error = 0;         ///< one of `HttpError`, or 0
    bool insecure = false; ///< the scheme or the certificate was refused
    std::string message;   ///< where there is more to say than the error does
    int code = 0;
    HttpHeaders headers;
    Bytes body;
};

} // namespace eng
