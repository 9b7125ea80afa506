#include "server/path/ServerLoader.h"

#include "core/log/Log.h"
#include "core/log/Secrets.h"
#include "core/net/Reason.h"
#include "core/util/Base64Fast.h"
#include "engine/base/RunState.h"
#include "engine/net/HttpRequest.h"
#include "engine/time/App.h"
#include "engine/time/Clock.h"

#include <algorithm>
#include <deque>
#include <limits>

namespace game {
namespace {

struct RequestsQueue {
    std::deque<Ref<ServerLoader>> loaders;
    int lastNumber = 0;
    int nextStart = 0; ///< the timer that starts the head
};

RequestsQueue& queue() {
    return runState<RequestsQueue>();
}

} // namespace

ServerLoader::ServerLoader(std::string url, const std::string& json, Answer<const std::string&> onDone, OnError onError,
                           double timeoutMs)
    : _number(++queue().lastNumber), _request(make<HttpRequest>(std::move(url))), _onDone(std::move(onDone)),
      _onError(std::move(onError)), _timeoutMs(timeoutMs > 0 ? timeoutMs : TIME_FOR_PING) {
    _request->method = "post";
    _request->form = Value::object({{"data", Base64Fast::encodeString(json)}});
    // Silence is measured here, where the time in the background does not count.
    _request->idleTimeoutMs = std::numeric_limits<int>::max();
}

ServerLoader::~ServerLoader() = default;

void ServerLoader::made() {
    _request->on(HttpEvent::COMPLETE, this, &ServerLoader::onComplete);
    _request->on(HttpEvent::PROGRESS, this, &ServerLoader::restartTimer);
    _request->on(HttpEvent::IO_ERROR, this, &ServerLoader::onTransferError);
    _request->on(HttpEvent::SECURITY_ERROR, this, &ServerLoader::onTransferError);
    app().on(App::DEACTIVATE, this, &ServerLoader::stopTimer);
    app().on(App::ACTIVATE, this, &ServerLoader::restartTimer);
}

std::string ServerLoader::toString() const {
    return concat("[ServerLoader] #", _number);
}

void ServerLoader::load() {
    if (disposed())
        return;
    auto& loaders = queue().loaders;
    const auto position = std::find(loaders.begin(), loaders.end(), this) - loaders.begin();
    if (position == std::ssize(loaders))
        loaders.emplace_back(this);

    if (position > 0)
        Log::i(*this, "Another Request In Progress", loaders.front(), position);
    else if (_loading)
        Log::i(*this, "Abort Load Already Loading");
    else
        attempt();
}

void ServerLoader::cancel() {
    fail(Reason::CANCEL);
}

void ServerLoader::attempt() {
    _loading = true;
    _startTime = nowMs();
    restartTimer();
    try {
        _request->send();
    } catch (const std::exception& error) {
        Log::e(*this, "Error Start Request", error);
        fail("");
    }
}

void ServerLoader::restartTimer() {
    stopTimer();
    if (_loading && !app().inBackground())
        _timer = after(
            _timeoutMs, [this] { fail(Reason::TIMEOUT); }, this);
}

void ServerLoader::stopTimer() {
    eng::cancel(std::exchange(_timer, 0));
}

void ServerLoader::onComplete(HttpEvent& event) {
    Log::i(*this, "Request Loaded In", nowMs() - _startTime);
    const std::string reply = Base64Fast::decodeToString(event.text());
    if (reply.empty())
        fail("Empty Response");
    else
        finish(_onDone, reply);
}

void ServerLoader::onTransferError(HttpEvent& event) {
    const std::string reason = concat(Reason::NETWORK_ERROR, " ", event.message);
    if (++_tries >= MAX_RETRY)
        return fail(reason);
    Log::w(*this, "Error Perform Request", Secrets::hideInText(reason), "Queued Retry", _tries);
    after(
        0, [this] { attempt(); }, this);
}

void ServerLoader::fail(const std::string& reason) {
    if (disposed())
        return;
    Log::e(*this, "Error Perform Request", Secrets::hideInText(reason));
    finish(_onError, reason);
}

void ServerLoader::finish(Answer<const std::string&> answer, const std::string& text) {
    const Ref<ServerLoader> self = this;
    _onDone = nullptr;
    _onError = nullptr;
    _loading = false;
    _request->close();
    dispose();
    std::erase(queue().loaders, self);
    try {
        answer(text);
    } catch (const std::exception& error) {
        Log::e(*this, "Error Perform Callback", error);
    }
    startNextSoon();
}

void ServerLoader::startNextSoon() {
    if (pending(queue().nextStart))
        return;
    queue().nextStart = after(0, [] {
        if (queue().loaders.empty())
            return;
        // A request that was made in an answer, into an empty queue, is on its way already.
        const Ref<ServerLoader> head = queue().loaders.front();
        if (head->loading())
            return;
        Log::i(head, "Force Start");
        head->attempt();
    });
}

} // namespace game
