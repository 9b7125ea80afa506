#include "device/notifications/APN.h"

#include "core/config/VersionGame.h"
#include "core/log/Log.h"
#include "core/net/SimpleLoader.h"
#include "core/text/LangManager.h"
#include "engine/base/RunState.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/Json.h"
#include "engine/services/Notifications.h"
#include "engine/services/Services.h"
#include "server/Connection.h"
#include "state/ServerSettings.h"
#include "state/SharedManager.h"

namespace game {
namespace {

constexpr const char* SENT_TOKEN = "pushtoken"; ///< a digest of what was told, and to whom
constexpr double TIMEOUT_MS = 10'000;

struct Subscription : Object {
    bool begun = false;
};

/// A token that does not arrive is sent again by the next run.
void sendToken(const std::string& token) {
    const std::string& url = serverSettings().PUSH_TOKEN_URL;
    const Value form =
        Value::object({{"token", token}, {"platform", VersionGame::getPlatform()}, {"ln", LangManager::sysLanguage()}});
    Connection::setIDs(form);
    const std::string digest = md5(concat(url, " ", writeJson(form)));
    if (token.empty() || url.empty() || SharedManager::getSetting(SharedManager::KEY_COOKIES, SENT_TOKEN) == digest)
        return;
    SimpleLoader::load(url, form, "get", TIMEOUT_MS, false)
        .then([digest] { SharedManager::setSetting(SharedManager::KEY_COOKIES, SENT_TOKEN, digest); },
              [] { Log::w("[APN]", "Error Send Push Registration"); }, &runState<Subscription>());
}

} // namespace

void APN::subscribe() {
    Subscription& subscription = runState<Subscription>();
    if (std::exchange(subscription.begun, true))
        return;
    services().notifications().registerPush().then(
        [](const Notifications::PushRegistration& registration) { sendToken(registration.token); },
        [](const std::string& reason) { Log::i("[APN]", "Not Registered:", reason); }, &subscription);
}

} // namespace game
