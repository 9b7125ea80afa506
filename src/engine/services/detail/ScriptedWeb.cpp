/*
 * Plays a web view from the script: open, load and back share navigate, which asks for an answer
 * and raises LOCATION or ERROR from it. _loading owns the wait, so a new navigation, stop or close
 * drops the pending one together with its event.
 */
#include "engine/services/detail/ScriptedWeb.h"

#include "engine/services/detail/ServiceScript.h"
#include "engine/time/Clock.h"

namespace eng {

bool ScriptedWeb::supported() {
    return _script.askNow("web.supported");
}

void ScriptedWeb::open(const std::string& address) {
    // Set before navigate, which refuses when no view is open.
    _open = true;
    navigate("web.open", {address}, address);
}

void ScriptedWeb::close() {
    _script.tell("web.close");
    _open = false;
    _loading.reset();
}

void ScriptedWeb::load(const std::string& address) {
    navigate("web.load", {address}, address);
}

void ScriptedWeb::stop() {
    _script.tell("web.stop");
    _loading.reset();
}

void ScriptedWeb::back() {
    navigate("web.back", {}, "");
}

void ScriptedWeb::navigate(const std::string& call, std::initializer_list<Value> arguments,
                           const std::string& address) {
    _loading = make<Object>();
    const auto onArrived = [this](const std::string& location) { emit(LOCATION, location); };
    const auto onFailed = [this](const std::string& reason) { emit(ERROR, reason); };
    if (!_open) {
        _script.tell(call, arguments);
        const auto refuse = [onFailed] { onFailed("No view is open"); };
        // The refusal waits under _loading too, so stop or close can still drop it.
        after(0, refuse, _loading);
        return;
    }
    const auto locationOf = [address](const Value& ok) { return ok["address"].orElse(address).toText(); };
    _script.ask(call, arguments, ServiceScript::UNSUPPORTED, locationOf).then(onArrived, onFailed, _loading);
}

} // namespace eng
