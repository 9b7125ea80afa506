/*
 * Keeps handlers until the promise settles, then runs each through after(0), never inside settle()
 * or whenSettled() itself.
 */
#include "engine/time/PromiseCore.h"

#include "engine/time/Clock.h"

namespace eng {

void PromiseCore::settle(std::string failure) {
    if (_settled)
        return;
    _settled = true;
    _failure = std::move(failure);
    for (Callback<>& handler : std::exchange(_waiting, {}))
        schedule(std::move(handler));
}

void PromiseCore::whenSettled(std::function<void()> handler, Object* owner) {
    Callback<> callback(std::move(handler), owner);
    if (_settled)
        schedule(std::move(callback));
    else
        _waiting.push_back(std::move(callback));
}

void PromiseCore::schedule(Callback<> handler) {
    // The captured Ref is needed because the handler from Promise::then has only a raw pointer to
    // its state.
    if (handler)
        after(0, [self = Ref<PromiseCore>(this), handler = std::move(handler)] { handler(); });
}

} // namespace eng
