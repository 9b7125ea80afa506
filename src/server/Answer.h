#pragma once

#include "core/Prelude.h"
#include "core/util/OptionallyCall.h"
#include "engine/base/Callback.h"
#include "engine/formats/Value.h"

#include <functional>
#include <string>

namespace game {

/// How a command answers its caller: any function that takes these arguments or only the first of them, or `nullptr`.
/// Calling an absent one does nothing.
template <class... Args>
class Answer {
public:
    Answer() = default;
    Answer(std::nullptr_t) {}
    template <class F>
    requires(!std::is_same_v<F, Answer>) Answer(F function) {
        if (!calling::isAbsent(function))
            _function = [function = std::move(function)](Args... args) mutable { optionallyCall(function, args...); };
    }

    explicit operator bool() const { return static_cast<bool>(_function); }
    void operator()(Args... args) const {
        if (_function)
            _function(args...);
    }

    /// The same answer, which reaches nobody once the owner is gone.
    Answer ownedBy(Object* owner) const {
        if (!owner || !_function)
            return *this;
        return [callback = Callback<Args...>(_function, owner)](Args... args) { callback(args...); };
    }

private:
    std::function<void(Args...)> _function;
};

using OnDone = Answer<>;
/// The reason is one of `Reason`, perhaps with details, or the server's own text.
using OnError = Answer<const std::string&>;

} // namespace game
