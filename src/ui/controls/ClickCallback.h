#pragma once

#include <any>
#include <functional>
#include <type_traits>

namespace game {

/// What a button calls: a function that takes nothing, or one that takes the button's `data`.
class ClickCallback {
public:
    ClickCallback() = default;
    ClickCallback(std::nullptr_t) {}

    template <class F>
    requires std::is_invocable_v<F&> ClickCallback(F function) : _plain(std::move(function)) {}

    template <class F>
    requires std::is_invocable_v<F&, const std::any&> ClickCallback(F function) : _withData(std::move(function)) {}

    explicit operator bool() const { return _plain || _withData; }
    int parameterCount() const { return _withData ? 1 : 0; }
    void operator()(const std::any& data) const { _withData ? _withData(data) : _plain(); }

private:
    std::function<void()> _plain;
    std::function<void(const std::any&)> _withData;
};

} // namespace game
