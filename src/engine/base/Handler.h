#pragma once

#include "engine/base/Event.h"

#include <array>
#include <cstring>
#include <functional>
#include <type_traits>

namespace eng {

/// A listener's function in the one form that a Dispatcher calls. It is made from anything that takes nothing,
/// `Event&`, or a reference to a class derived from Event.
class Handler {
public:
    template <class F, class = std::enable_if_t<!std::is_same_v<F, Handler>>>
    Handler(F function) {
        if constexpr (std::is_invocable_v<F&, Event&>)
            _function = std::move(function);
        else if constexpr (std::is_invocable_v<F&>)
            _function = [function = std::move(function)](Event&) mutable { function(); };
        else
            _function = [function = std::move(function)](Event& event) mutable {
                if (auto* derived = dynamic_cast<decltype(eventOf(std::function(function)))>(&event))
                    function(*derived);
            };
    }

    void operator()(Event& event) const { _function(event); }

private:
    template <class R, class E>
    static E* eventOf(const std::function<R(E&)>&);

    std::function<void(Event&)> _function;
};

template <class C, class R, class... E>
Handler methodHandler(C* receiver, R (C::*method)(E...)) {
    return [receiver, method](E... event) { (receiver->*method)(event...); };
}
template <class C, class R, class... E>
Handler methodHandler(C* receiver, R (C::*method)(E...) const) {
    return [receiver, method](E... event) { (receiver->*method)(event...); };
}

/// Tells methods of any class apart, so that a subscription can be found again.
class MethodId {
public:
    MethodId() = default;
    template <class M, class C>
    explicit MethodId(M C::*method) {
        static_assert(sizeof method == sizeof _bits);
        std::memcpy(_bits.data(), &method, sizeof method);
    }

    friend bool operator==(const MethodId&, const MethodId&) = default;

private:
    std::array<std::size_t, 2> _bits{};
};

} // namespace eng
