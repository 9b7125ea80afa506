#include "shell/login/FacebookLogin.h"

#include "core/net/Reason.h"
#include "engine/services/Services.h"
#include "engine/services/Social.h"
#include "social/OxaSocApi.h"
#include "social/networks/facebook/FBGraphRequestHelper.h"
#include "social/networks/facebook/FBMNetwork.h"

namespace game {
namespace {

Promise<Value> askForProfile() {
    const Deferred<Value> profile;
    const auto onEnd = [profile](const GraphEvent& event) {
        if (!event.isReply())
            profile.reject(event.kind == GraphEvent::Kind::Timeout ? Reason::TIMEOUT : Reason::IO_ERROR);
        else if (const Value person = event.content(); person["id"].truthy())
            profile.resolve(person);
        else
            profile.reject(Reason::INTERNAL_ERROR);
    };
    make<FBGraphRequestHelper>(FBGraphRequestHelper::Handler(onEnd, nullptr))
        ->request("/me", "GET",
                  Value::object({{"fields", "id,first_name,last_name,locale,picture,token_for_business"}}));
    return profile.promise();
}

} // namespace

Promise<Value> FacebookLogin::logIn() {
    Social& social = services().social();
    if (social.supported())
        social.start(FBMNetwork::APP_ID());
    return social
        .login({OxaSocApi::PERMISSION_PUBLIC_PROFILE, OxaSocApi::PERMISSION_USER_FRIENDS,
                OxaSocApi::PERMISSION_USER_BIRTHDAY})
        .then(askForProfile);
}

void FacebookLogin::logOut() {
    services().social().logout();
}

} // namespace game
