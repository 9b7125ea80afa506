/*
 * Keeps prepared answers by call name and logs calls while the services are simulated. askNow and
 * ask log first and then take the next answer, so repeated calls walk through the list.
 */
#include "engine/services/detail/ServiceScript.h"

#include "engine/time/Clock.h"
#include "engine/time/Config.h"

namespace eng {

void ServiceScript::setAnswers(const std::string& call, const Value& answers) {
    // Replaces the whole entry, so the new list starts at its first answer.
    _answers[call] = {answers.copy()};
}

void ServiceScript::tell(const std::string& call, std::initializer_list<Value> arguments) {
    if (simulated())
        _log.push_back({call, Value::list(arguments).copy(), static_cast<double>(nowMs())});
}

bool ServiceScript::askNow(const std::string& call, std::initializer_list<Value> arguments) {
    tell(call, arguments);
    return takeAnswer(call)["ok"].truthy();
}

Promise<> ServiceScript::ask(const std::string& call, std::initializer_list<Value> arguments, const char* refusal) {
    return ask(call, arguments, refusal, [](const Value&) {});
}

Value ServiceScript::takeAnswer(const std::string& call) {
    const auto found = _answers.find(call);
    if (found == _answers.end())
        return {};
    // With three answers next goes 0, 1, 2 and then stays at 2.
    auto& [list, next] = found->second;
    // A copy: the last answer repeats, whatever the caller did to it.
    return list[next + 1 < list.size() ? next++ : next].copy();
}

void ServiceScript::answer(const std::string& call, const char* refusal, std::function<void(const Value&)> succeed,
                           std::function<void(const std::string&)> fail) {
    // An unknown call becomes a "fail" entry and takes the same path as a scripted failure.
    const Value entry = takeAnswer(call).orElse(Value::object({{"fail", refusal}}));
    // Neither handler is called, so the promise stays pending.
    if (entry["never"].truthy())
        return;
    // Captures copies, as it may run after this method has returned. "fail" wins over "ok".
    const auto settle = [=] { entry.has("fail") ? fail(entry["fail"].toText()) : succeed(entry["ok"]); };
    // A promise that is settled now calls its handlers in the next turn.
    if (const double delayMs = entry["after"].toNumber(); delayMs > 0)
        after(delayMs, settle);
    else
        settle();
}

} // namespace eng
