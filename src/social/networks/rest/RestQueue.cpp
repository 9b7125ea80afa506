#include "social/networks/rest/RestQueue.h"

#include "core/log/Log.h"
#include "engine/formats/Json.h"
#include "engine/net/HttpRequest.h"
#include "engine/time/Clock.h"

namespace game {

RestQueue::RestQueue(const char* logChannel, Addresser addressOf)
    : _logChannel(logChannel), _addressOf(std::move(addressOf)) {}

RestQueue::~RestQueue() = default;

void RestQueue::add(Call call) {
    call.parameters = call.parameters.isObject() ? call.parameters.copy() : Value::object();
    _calls.push_back(std::move(call));
    if (_calls.size() == 1)
        sendFirst();
}

void RestQueue::clear() {
    stop();
    _calls.clear();
}

void RestQueue::sendFirst() {
    const Call& call = _calls.front();
    _request = make<HttpRequest>(_addressOf(call.method, call.parameters));
    for (const std::string_view end : {HttpEvent::COMPLETE, HttpEvent::IO_ERROR, HttpEvent::SECURITY_ERROR})
        _request->on(end, this, &RestQueue::onEnd);
    _request->send();

    const auto onSilence = [this] {
        Log::w(_logChannel, "Call Timeout", _calls.front().method);
        finishFirst(_calls.front().failure, {});
    };
    _timer = after(TIMEOUT_MS, onSilence, this);
}

void RestQueue::onEnd(HttpEvent& event) {
    const Call& call = _calls.front();
    const std::optional<Value> reply = tryParseJson(event.text());
    if (reply && event.type == HttpEvent::COMPLETE)
        return finishFirst(call.callback, *reply);
    Log::w(_logChannel, "Call Failed", call.method, "error", event.id, "status", event.code);
    finishFirst(call.failure, reply.value_or(Value()));
}

void RestQueue::finishFirst(OnReply answer, const Value& reply) {
    const Ref<HttpRequest> answered = _request;
    answer(reply);
    if (_request != answered) // the answer has cleared the queue
        return;
    stop();
    _calls.pop_front();
    if (!_calls.empty())
        sendFirst();
}

void RestQueue::stop() {
    cancel(_timer);
    discard(_request);
}

} // namespace game
