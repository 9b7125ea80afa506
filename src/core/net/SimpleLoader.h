#pragma once

#include "core/Prelude.h"
#include "engine/time/Promise.h"

#include <string>

namespace eng {
class HttpRequest;
}

namespace game {

/// One HTTP request as a promise of the reply's text. It is rejected with Reason::TIMEOUT, with Reason::NETWORK_ERROR
/// and details (an error page is one), or with one of the two texts below.
class SimpleLoader {
public:
    static constexpr const char* DATA_EMPTY = "Data Empty";
    static constexpr const char* DATA_ERROR = "Data Error"; ///< the body is exactly "error"

    /// Sends the fields of `params` as a form. A time-out of 0 means none; without `checkData` any body will do.
    static Promise<std::string> load(const std::string& url, const Value& params, const std::string& method = "post",
                                     double timeoutMs = 0, bool checkData = true);
    /// Sends a request that is ready; an empty address or method keeps the request's own.
    static Promise<std::string> load(const std::string& url, const Ref<HttpRequest>& request,
                                     const std::string& method = "post", double timeoutMs = 0, bool checkData = true);
};

} // namespace game
