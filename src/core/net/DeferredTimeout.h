#pragma once

#include "core/net/Deadline.h"
#include "engine/time/Promise.h"

#include <functional>
#include <string>
#include <utility>

namespace game {

/// A Deferred that rejects itself when its time has run out. Copies are the same one, so capture it by value.
template <class T = void>
class DeferredTimeout {
public:
    static constexpr const char* TIMEOUT_ERROR = "Timeout Error";

    /// A negative time means none.
    explicit DeferredTimeout(double timeoutMs = -1, std::string error = TIMEOUT_ERROR)
        : _deadline(make<Deadline>([deferred = _deferred](const std::string& text) { deferred.reject(text); })) {
        setTimeout(timeoutMs, std::move(error));
    }

    // As a Deferred.
    Promise<T> promise() const { return _deferred.promise(); }
    bool settled() const { return _deferred.settled(); }
    template <class... V>
    void resolve(V&&... value) const {
        _deadline->end();
        _deferred.resolve(std::forward<V>(value)...);
    }
    void reject(std::string reason) const {
        _deadline->end();
        _deferred.reject(std::move(reason));
    }

    // The time. Once it is settled these do nothing.
    void setTimeout(double ms, std::string error = TIMEOUT_ERROR) const { _deadline->set(ms, std::move(error)); }
    void clearTimeout() const { setTimeout(-1); }
    void pauseTimeout() const { _deadline->pause(); } ///< nothing here calls it
    /// The whole time runs again.
    void continueTimeout() const { _deadline->resume(); } ///< nothing here calls it
    /// Asked when the time has run out; true grants the whole time once more.
    void setTimeoutCheckRestart(std::function<bool()> check) const { _deadline->setCheckRestart(std::move(check)); }

private:
    Deferred<T> _deferred;
    Ref<Deadline> _deadline;
};

} // namespace game
