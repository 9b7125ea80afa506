#include "server/path/Envelope.h"

#include "core/config/IpManager.h"
#include "core/config/VersionGame.h"
#include "core/util/Utils.h"
#include "engine/time/Clock.h"
#include "server/ConnectionState.h"
#include "social/OxaSocApi.h"
#include "state/AppState.h"
#include "state/MobileDevicePropertiesUtil.h"
#include "state/ServerClock.h"
#include "state/ServerSettings.h"

namespace game {

Value Envelope::of(const std::string& command, const Value& params) {
    const std::int64_t now = ServerClock::getUnixTime();
    return Utils::extend(Value::object(), {params})
        .set("act", command)
        .set("user_id", CurrentNetwork::isNO() ? "0" : OxaSocApi::network_user_id())
        .set("social", CurrentNetwork::network())
        .set("ln", OxaSocApi::language())
        .set("utc_timestamp", wallMs() * 0.001)
        .set("unixTime", now)
        .set("time", now)
        .set("instance", connectionState().instanceSessionKey)
        .set("mob_version", VersionGame::getVersion())
        .set("mob_platform", VersionGame::getPlatform());
}

void Envelope::seal(Value envelope) {
    OxaSocApi::api()->sigIt(envelope);
    setInstall(envelope);
    setIDs(envelope);
}

std::string Envelope::address() {
    const ServerSettings& settings = serverSettings();
    const std::string& server = CurrentNetwork::isFb()   ? settings.SOCIAL_BACKEND_FB
                                : CurrentNetwork::isOK() ? settings.SOCIAL_BACKEND_OK
                                : CurrentNetwork::isMM() ? settings.SOCIAL_BACKEND_MM
                                : CurrentNetwork::isVK() ? settings.SOCIAL_BACKEND_VK
                                                         : settings.MOBILE_BACKEND;
    return IpManager::isLocal() ? server + "?XDEBUG_SESSION_START=netbeans-xdebug" : server;
}

void Envelope::setInstall(Value object) {
    object.set("install_date", appState().firstStartApp);
}

void Envelope::setIDs(Value object) {
    const auto setKnown = [&](const char* field, const std::string& id) {
        if (!id.empty())
            object.set(field, id);
    };
    setKnown("gs_uid", identifiers().gs_uid);
    setKnown("advertising_id", identifiers().idfa);
    setKnown("token_for_business", identifiers().cp_id);
    object.set("kelto_id", MobileDevicePropertiesUtil::getNID());
}

} // namespace game
