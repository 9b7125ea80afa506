#pragma once

#include "core/Prelude.h"
#include "engine/time/Promise.h"

#include <string>

namespace eng {
class HttpRequest;
}

namespace game {

/// Runs requests as SimpleLoader does, but one at a time, in the order of asking. A failure does not stop the queue.
class SequentialLoader {
public:
    static Promise<std::string> load(const std::string& url, const Value& params, const std::string& method = "post",
                                     double timeoutMs = 0);
    static Promise<std::string> load(const std::string& url, const Ref<HttpRequest>& request,
                                     const std::string& method = "post", double timeoutMs = 0);

    /// The requests in the queue, with the running one.
    static int length();
};

} // namespace game
