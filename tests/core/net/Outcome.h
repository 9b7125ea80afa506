#pragma once

#include "core/util/Printable.h"
#include "engine/time/Promise.h"

#include <memory>
#include <string>

namespace game {

/// How a promise has ended so far: "pending", "ok <value>" or "failed <reason>".
class Outcome {
public:
    template <class T>
    Outcome(const Promise<T>& promise) {
        promise.then([text = _text](const T& value) { *text = concat("ok ", value); },
                     [text = _text](const std::string& reason) { *text = "failed " + reason; });
    }

    const std::string& text() const { return *_text; }

private:
    std::shared_ptr<std::string> _text = std::make_shared<std::string>("pending");
};

} // namespace game
