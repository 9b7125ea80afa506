#include "core/config/Config.h"

#include "core/log/SimpleLogger.h"
#include "engine/base/RunState.h"

namespace game {
namespace {

struct Settings {
    Value byKey = Value::object();
};

} // namespace

void Config::setSetting(std::string_view key, Value value) {
    runState<Settings>().byKey.set(key, std::move(value));
}

Value Config::getSetting(std::string_view key, bool warn) {
    const Value& settings = runState<Settings>().byKey;
    if (warn && !settings.has(key))
        SimpleLogger::w(concat(LOG_CH, "::getSetting - Requested setting '", key, "' not found in config!"));
    return settings[key].orElse(nullptr);
}

std::string Config::getText(std::string_view key) {
    return getSetting(key, false).toText();
}

} // namespace game
