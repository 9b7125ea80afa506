#pragma once

#include "core/config/Config.h"
#include "engine/formats/Json.h"
#include "engine/services/Services.h"
#include "kit/DialogTest.h"
#include "kit/Gestures.h"
#include "kit/Servers.h"
#include "player/User.h"
#include "server/Connection.h"
#include "showroom/Company.h"
#include "social/OxaSocApi.h"
#include "social/friends/FriendsLock.h"
#include "social/friends/FriendsManager.h"
#include "ui/dialogs/requests/FriendDialogs.h"

namespace game {

/// A dialog in the showroom, for a player on Facebook with the real adapter and the game server's handlers. The friends
/// have the ids "1", "2"… and the names "F1", "F2"….
class FriendsTest : public kit::DialogTest {
protected:
    using Ids = std::vector<std::string>;
    static constexpr const char* ME = "77";

    FriendsTest() : DialogTest({.backend = Backend::Null}, false) {
        openShowroom(servers.configuration());
        Config::setSetting("auth_key", servers.configuration()["auth_key"]);
        step(100);
    }

    void logIn(int playing, int others = 0) {
        const auto page = [](int first, int count) {
            Value people = Value::list();
            for (int id = first; id < first + count; ++id)
                people.push(Value::object({{"id", std::to_string(id)}, {"first_name", concat("F", id)}}));
            return concat(R"({"ok": {"object": {"data": )", writeJson(people), "}}}");
        };
        script("social.graph", concat(R"([{"ok": {}}, {"ok": {"object": {"id": "77"}}},
            {"ok": {"object": {"data": [{"permission": "user_friends", "status": "granted"}]}}},)",
                                      page(1, playing), ",", page(playing + 1, others), "]"));
        script("social.request", R"([{"after": 100, "ok": {"request": "r"}}])");
        OxaSocApi::init(Value::object({{"network", OxaSocApi::FBMOBILE}, {"id", ME}}), Connection::auth);
        step(500);
    }

    static void script(const char* call, std::string_view answers) {
        services().script(Value::object().set(call, parseJson(answers)));
    }
    void goOffline() { servers.fail(kit::Service::Ping, kit::Fault::Down); }
    /// The recipients of each request that the network was asked to send.
    static std::vector<Value> requests() {
        std::vector<Value> recipients;
        for (const ServiceCall& call : services().log())
            if (call.name == "social.request")
                recipients.push_back(call.arguments[2]);
        return recipients;
    }

    kit::Servers servers;
    FriendsLock& locks = FriendsLock::instance();
};

} // namespace game
