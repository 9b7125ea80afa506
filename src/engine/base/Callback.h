#pragma once

#include "engine/base/Error.h"
#include "engine/base/Object.h"
#include "engine/base/Tie.h"

#include <functional>
#include <memory>

namespace eng {

/// A function with an optional owner, kept for later. When the owner is disposed or freed the function is dropped,
/// with all that it captured, and calling does nothing. A call is guarded, and holds the owner while it lasts.
/// Copies share the one function.
template <class... Args>
class Callback {
public:
    using Function = std::function<void(Args...)>;

    Callback() = default;
    Callback(Function function, Object* owner) {
        if (!function)
            return;
        _slot = std::make_shared<Slot>();
        _slot->function = std::move(function);
        _slot->tieTo(owner);
    }

    /// Whether a call would reach anybody.
    explicit operator bool() const { return _slot && !_slot->dropped; }
    void reset() { _slot.reset(); }

    void operator()(Args... args) const {
        if (!*this)
            return;
        const std::shared_ptr<Slot> slot = _slot;
        const Ref<Object> owner = slot->tiedTo();
        ++slot->calls;
        guarded([&] { slot->function(std::forward<Args>(args)...); });
        --slot->calls;
        slot->tidy();
    }

private:
    struct Slot final : Tie {
        ~Slot() { tieTo(nullptr); }
        void ownerGone() override {
            dropped = true;
            tidy();
        }
        /// A function that disposes its own owner is let go only when it has returned.
        void tidy() {
            if (dropped && calls == 0)
                Function().swap(function);
        }

        Function function;
        int calls = 0; ///< running now
        bool dropped = false;
    };

    std::shared_ptr<Slot> _slot;
};

} // namespace eng
