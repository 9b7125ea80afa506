#include "social/networks/facebook/FBGraphRequestHelper.h"

#include "core/log/Log.h"
#include "engine/formats/Json.h"
#include "engine/services/Services.h"
#include "engine/services/Social.h"
#include "engine/time/Clock.h"

namespace game {
Value GraphEvent::content() const {
    return object.isNone() ? tryParseJson(text).value_or(Value()) : object;
}

FBGraphRequestHelper::FBGraphRequestHelper(Handler onSuccess, Handler onFailed, Handler onTimeout)
    : _onSuccess(std::move(onSuccess)), _onFailed(std::move(onFailed)), _onTimeout(std::move(onTimeout)) {}

void FBGraphRequestHelper::request(const std::string& path, const std::string& method, const Value& params,
                                   const std::string& permission, double timeoutMs) {
    _path = path;
    // No owner: the timer is what keeps the request alive.
    _timer = after(timeoutMs > 0 ? timeoutMs : FB_REQUEST_TIMEOUT, [self = Ref(this)] {
        Log::w("[FBGraphRequestHelper]", "Timeout", self->_path);
        self->finish(self->_onTimeout, {});
    });

    const auto onReply = [this](const Social::GraphReply& reply) {
        Log::i("[FBGraphRequestHelper]", "Reply", _path, "length", reply.text.size());
        finish(_onSuccess, {.kind = GraphEvent::Kind::Reply, .object = reply.object, .text = reply.text});
    };
    const auto onRefusal = [this](const std::string& refusal) {
        const GraphEvent failure = failureOf(refusal);
        Log::w("[FBGraphRequestHelper]", "Failure", _path, "length", failure.text.size(), failure.errorCode,
               failure.errorMessage);
        finish(_onFailed, failure);
    };
    services().social().graph(path, method, params, permission).then(onReply, onRefusal, this);
}

GraphEvent FBGraphRequestHelper::failureOf(const std::string& refusal) {
    const Value details = tryParseJson(refusal).value_or(Value());
    return {.kind = GraphEvent::Kind::Failure,
            .text = details["text"].toText(),
            .errorCode = details["code"].toInt(),
            .errorMessage = details.isObject() ? details["message"].toText() : refusal};
}

void FBGraphRequestHelper::finish(Handler handler, const GraphEvent& event) {
    const Ref<FBGraphRequestHelper> self = this;
    cancel(_timer);
    dispose();
    _onSuccess = _onFailed = _onTimeout = {};
    handler(event);
}

} // namespace game
