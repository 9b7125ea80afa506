#pragma once

#include <cstddef>
#include <optional>
#include <tuple>
#include <type_traits>
#include <utility>

namespace game {
namespace calling {

/// Calls the target with as many leading arguments as it takes.
template <class Target, class Arguments, std::size_t... I>
auto withLeading(Target& target, Arguments arguments, std::index_sequence<I...>) {
    if constexpr (std::is_invocable_v<Target&, std::tuple_element_t<I, Arguments>...>) {
        return target(std::get<I>(std::move(arguments))...);
    } else {
        static_assert(sizeof...(I) > 0, "the callback needs arguments that the caller does not give");
        return withLeading(target, std::move(arguments), std::make_index_sequence<sizeof...(I) - 1>());
    }
}

template <class Target>
bool isAbsent(const Target& target) {
    // Lambdas and functions named directly are always there; pointers and std::function may be empty.
    if constexpr (std::is_pointer_v<Target> || requires { target.operator bool(); })
        return !target;
    else
        return false;
}

} // namespace calling

/// Calls a callback that may be absent or take fewer arguments than it is given. Its result comes as an optional,
/// which is empty when there was nothing to call.
template <class Target, class... A>
auto optionallyCall(Target&& target, A&&... arguments) {
    const auto call = [&] {
        return calling::withLeading(target, std::forward_as_tuple(std::forward<A>(arguments)...),
                                    std::index_sequence_for<A...>());
    };
    using Result = decltype(call());
    if constexpr (std::is_void_v<Result>) {
        if (!calling::isAbsent(target))
            call();
    } else {
        return calling::isAbsent(target) ? std::nullopt : std::optional<Result>(call());
    }
}

} // namespace game
