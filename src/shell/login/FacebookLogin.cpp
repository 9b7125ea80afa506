#include "shell/login/FacebookLogin.h"

#include "core/config/Config.h"
#include "core/net/DeferredTimeout.h"
#include "core/net/Reason.h"
#include "engine/services/Services.h"
#include "engine/services/Social.h"
#include "social/OxaSocApi.h"

namespace game {
namespace {

constexpr double PROFILE_TIMEOUT = 2500;

Promise<Value> askForProfile() {
    const DeferredTimeout<Value> profile(PROFILE_TIMEOUT, Reason::TIMEOUT);
    const Value fields = Value::object({{"fields", "id,first_name,last_name,locale,picture,token_for_business"}});
    services()
        .social()
        .graph("/me", "GET", fields, "")
        .then(
            [profile](const Social::GraphReply& reply) {
                if (reply.object["id"].truthy())
                    profile.resolve(reply.object);
                else
                    profile.reject(Reason::INTERNAL_ERROR);
            },
            [profile] { profile.reject(Reason::IO_ERROR); });
    return profile.promise();
}

} // namespace

Promise<Value> FacebookLogin::logIn() {
    Social& social = services().social();
    if (social.supported())
        social.start(Config::getSetting("facebook_app_id", false).toText());
    return social
        .login({OxaSocApi::PERMISSION_PUBLIC_PROFILE, OxaSocApi::PERMISSION_USER_FRIENDS,
                OxaSocApi::PERMISSION_USER_BIRTHDAY})
        .then(askForProfile);
}

void FacebookLogin::logOut() {
    services().social().logout();
}

} // namespace game
