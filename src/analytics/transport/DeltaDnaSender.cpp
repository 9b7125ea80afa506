#include "analytics/transport/DeltaDnaSender.h"

#include "core/net/SimpleLoader.h"
#include "core/util/Printable.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/Json.h"
#include "engine/net/HttpRequest.h"
#include "engine/time/Clock.h"

namespace game {

DeltaDnaSender::DeltaDnaSender(Settings settings)
    : StatSender("DeltaDNA", BATCH_SIZE, GATHER_MS), _settings(std::move(settings)) {
    newSession();
}

void DeltaDnaSender::newSession() {
    // Not drawn at random: reporting must not shift the draws of the game.
    _session = md5(concat(_settings.userId, "_", wallMs(), "_", ++_sessions));
    _events = 0;
}

void DeltaDnaSender::track(const std::string& event, const Value& fields, double unixTime) {
    enqueue(Value::object({{"event", event},
                           {"session", _session},
                           {"number", ++_events},
                           {"time", unixTime},
                           {"params", fields.copy()}}));
}

Promise<std::string> DeltaDnaSender::deliver(const Value& batch) {
    const auto request = make<HttpRequest>();
    request->headers["Content-Type"] = "application/json";
    request->body = writeJson(Value::object(
        {{"key", _settings.key}, {"user", _settings.userId}, {"platform", _settings.platform}, {"events", batch}}));
    const char* path = batch.size() == 1 ? "/collect" : "/bulk";
    return SimpleLoader::load(_settings.url + path, request, "post", REQUEST_TIMEOUT_MS, false);
}

} // namespace game
