#include "state/LaunchVarsHelper.h"

#include "core/config/Config.h"
#include "core/log/SimpleLogger.h"
#include "engine/base/RunState.h"

#include <algorithm>

namespace game {
namespace {

constexpr std::string_view KNOWN_NAMES[] = {
    // Those of the accessors.
    "user_social_id", "user_ab_session", "user_is_new", "user_marker", "lang", "auth_key", "app_id", "app_url",
    "sn_group_id", "sn_group_url", "lirra_group_id", "lirra_group_url", "is_test", "kt_api_key", "kt_sutt_ucc",
    "kt_utt_tag", "kt_utt_stream", "kt_mm_uid", "kelto_stat_url", "kelto_stat_key", "kelto_stat_secret", "cross_promo",
    "sq_offer_key", "kelto_offer_key", "ad",
    // Those that the login networks, the server client, the maps and the offers read for themselves.
    "network", "user_id", "viewer_id", "referrer", "id", "request_ids", "wistera_mix_promo3", "knobel_mix_promo",
    "wistera_mix_promo"};

struct Launch {
    Value parameters = nullptr;
    LaunchVarsHelper::Text testGroup;
};

} // namespace

void LaunchVarsHelper::init(Value parameters) {
    Launch& launch = runState<Launch>();
    launch.parameters = std::move(parameters);
    launch.testGroup = text("user_ab_session");
    std::string names;
    for (const std::string& name : launch.parameters.keys())
        names += " " + name;
    SimpleLogger::i("[FRAMEWORK][LaunchVarsHelper]::init - Launchvars:" + names);
}

Value LaunchVarsHelper::launchVars() {
    return runState<Launch>().parameters;
}

bool LaunchVarsHelper::isKnown(std::string_view name) {
    return std::ranges::count(KNOWN_NAMES, name) > 0;
}

LaunchVarsHelper::Text LaunchVarsHelper::userTestGroup() {
    return runState<Launch>().testGroup;
}

std::string LaunchVarsHelper::authKey() {
    return textOr("auth_key", Config::getText("auth_key"));
}

LaunchVarsHelper::Text LaunchVarsHelper::text(std::string_view name) {
    const Value value = launchVars()[name];
    return value.isNone() ? Text() : value.toText();
}

std::string LaunchVarsHelper::textOr(std::string_view name, std::string fallback) {
    std::string value = launchVars()[name].toText();
    return value.empty() ? fallback : value;
}

} // namespace game
