#include "analytics/transport/KeltoSender.h"

#include "core/net/SimpleLoader.h"
#include "social/networks/RequestSignature.h"

namespace game {

void KeltoSender::track(const std::string& event, const Value& fields, double unixTime) {
    Value record = Value::object({{"event", event}, {"user", _settings.userId}, {"time", unixTime}});
    for (const auto& [name, value] : fields.entries())
        if (!value.isNone())
            record.set(name, value.toText());
    enqueue(record);
}

Promise<std::string> KeltoSender::deliver(const Value& batch) {
    // The key is added only now, so that it is never stored.
    Value form = batch[0].copy().set("app_key", _settings.appKey);
    if (!_settings.secret.empty())
        form.set("sig", RequestSignature::of(form, _settings.secret));
    const char* method = form["event"] == INSTALL ? "post" : "get";
    return SimpleLoader::load(_settings.url, form, method, REQUEST_TIMEOUT_MS, false);
}

} // namespace game
