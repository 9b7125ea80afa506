#include "engine/time/App.h"

#include "engine/formats/Value.h"
#include "engine/time/Clock.h"
#include "engine/time/Config.h"
#include "engine/time/detail/Loop.h"

namespace eng {

void App::exit() {
    loop().requestExit();
}

bool App::exiting() const {
    return loop().exiting();
}

void App::setBackground(bool background) {
    if (std::exchange(_inBackground, background) == background)
        return;
    emit(background ? DEACTIVATE : ACTIVATE);
    if (background)
        Loop::callAll(loop().afterDeactivate);
}

Value App::launch() const {
    constexpr std::string_view PREFIX = "--";
    Value parameters = Value::object();
    for (const std::string_view argument : config().arguments) {
        const std::size_t equals = argument.find('=');
        if (argument.starts_with(PREFIX) && equals != std::string_view::npos && equals > PREFIX.size())
            parameters.set(argument.substr(PREFIX.size(), equals - PREFIX.size()), argument.substr(equals + 1));
    }
    return parameters;
}

void App::onUncaught(std::function<void(Uncaught&)> handler, Object* owner) {
    addUncaughtHandler(std::move(handler), owner);
}

void App::listenerAdded(std::string_view type, Token) {
    if (type == INVOKE && !_invoked)
        after(
            0, [this] { invoke(); }, this);
}

void App::invoke() {
    if (has(INVOKE) && !std::exchange(_invoked, true))
        emit(INVOKE, Invocation{config().arguments});
}

App& app() {
    return runState<App>();
}

} // namespace eng
