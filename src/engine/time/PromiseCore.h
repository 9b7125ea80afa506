#pragma once

#include "engine/base/Callback.h"

#include <string>
#include <vector>

namespace eng {

/// The part of a Promise that does not depend on the type of its value: who waits, and when they are called.
class PromiseCore : public Object {
public:
    bool settled() const { return _settled; }
    const std::string& failure() const { return _failure; }

    /// Only the first call counts.
    void settle(std::string failure);
    /// The core lives at least until the handler has run.
    void whenSettled(std::function<void()> handler, Object* owner);

private:
    void schedule(Callback<> handler);

    bool _settled = false;
    std::string _failure;
    std::vector<Callback<>> _waiting;
};

} // namespace eng
