#pragma once

#include "engine/time/PromiseCore.h"

#include <optional>
#include <type_traits>
#include <variant>

namespace eng {

template <class T>
class Deferred;

/// A value that comes later, or a failure with a text. Copies are the same promise.
template <class T = void>
class Promise {
public:
    /// `onDone` takes the value or nothing, `onFail` the text or nothing; either may be `nullptr`. They run as 0 ms
    /// timers do, in the order of adding, and never once the owner is gone.
    ///
    /// Returns a promise of the result of `onDone` (of its value, when that is a promise itself). A failure passes on
    /// to it, unless `onFail` gives a result of the same type. A handler that throws is reported, and rejects it.
    template <class Done, class Fail = std::nullptr_t>
    auto then(Done onDone, Fail onFail = nullptr, Object* owner = nullptr) const {
        using Result = decltype(callWith(onDone, std::declval<const Stored&>()));
        Deferred<typename Unwrapped<Result>::Type> next;
        State* state = _state.get();
        const auto handler = [state, next, onDone = std::move(onDone), onFail = std::move(onFail)]() mutable {
            try {
                if (state->value)
                    settle(next, onDone, *state->value);
                else
                    fail<Result>(next, onFail, state->failure());
            } catch (...) {
                next.reject(reportUncaught());
            }
        };
        state->whenSettled(handler, owner);
        return next.promise();
    }

    bool settled() const { return _state->settled(); }

private:
    friend class Deferred<T>;
    using Stored = std::conditional_t<std::is_void_v<T>, std::monostate, T>;

    struct State : PromiseCore {
        std::optional<Stored> value;
    };
    template <class R>
    struct Unwrapped {
        using Type = R;
    };
    template <class R>
    struct Unwrapped<Promise<R>> {
        using Type = R;
    };

    explicit Promise(Ref<State> state) : _state(std::move(state)) {}

    template <class F, class A>
    static auto callWith(F& handler, const A& argument) {
        if constexpr (std::is_null_pointer_v<F>)
            return;
        else if constexpr (std::is_invocable_v<F&>)
            return handler();
        else
            return handler(argument);
    }

    template <class R, class F, class A>
    static void settle(const Deferred<R>& next, F& handler, const A& argument) {
        using Result = decltype(callWith(handler, argument));
        if constexpr (std::is_void_v<Result>) {
            callWith(handler, argument);
            next.resolve();
        } else if constexpr (std::is_same_v<Result, Promise<R>>) {
            callWith(handler, argument)
                .then([next](const auto& value) { next.resolve(value); },
                      [next](const std::string& text) { next.reject(text); });
        } else {
            next.resolve(callWith(handler, argument));
        }
    }

    template <class Result, class R, class F>
    static void fail(const Deferred<R>& next, F& handler, const std::string& text) {
        if constexpr (!std::is_null_pointer_v<F> && std::is_same_v<decltype(callWith(handler, text)), Result>) {
            settle(next, handler, text);
        } else {
            callWith(handler, text);
            next.reject(text);
        }
    }

    Ref<State> _state;
};

/// The giving end of a Promise. The first `resolve` or `reject` wins. Copies are the same one, so capture it by value.
template <class T = void>
class Deferred {
public:
    Promise<T> promise() const { return Promise<T>(_state); }
    bool settled() const { return _state->settled(); }

    void resolve(typename Promise<T>::Stored value) const {
        if (settled())
            return;
        _state->value.emplace(std::move(value));
        _state->settle("");
    }
    template <class U = T, class = std::enable_if_t<std::is_void_v<U>>>
    void resolve() const {
        resolve({});
    }
    void reject(std::string text) const { _state->settle(std::move(text)); }

private:
    Ref<typename Promise<T>::State> _state = make<typename Promise<T>::State>();
};

} // namespace eng
