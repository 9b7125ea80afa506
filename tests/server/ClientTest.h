#pragma once

#include "assets/TesselAssets.h"
#include "core/config/Config.h"
#include "core/events/EventManager.h"
#include "core/util/Base64Fast.h"
#include "engine/formats/Json.h"
#include "engine/net/Http.h"
#include "kit/FakeNetwork.h"
#include "kit/Outside.h"
#include "kit/Player.h"
#include "kit/Servers.h"
#include "player/User.h"
#include "player/catalog/Booster.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/Game.h"
#include "player/model/UserBoosters.h"
#include "player/model/UserCraftItems.h"
#include "player/model/UserLevels.h"
#include "player/saves/Accounts.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "state/AppState.h"
#include "state/CachedSharedManager.h"
#include "state/MobileDevicePropertiesUtil.h"
#include "state/ScreenState.h"
#include "state/ServerClock.h"
#include "state/SharedManager.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/root/PopupConnection.h"

namespace game {

using kit::Fault;
using kit::Service;

inline Value json(std::string_view text) {
    return parseJson(text);
}

/// The client with the shipped catalogs, before the servers' handlers. It stands in for the boot, for login switching
/// and for the dialogs.
class ClientTest : public kit::EngineTest {
protected:
    static constexpr const char* ME = "77"; ///< on Facebook

    ClientTest() { launch(); }
    ~ClientTest() override { facebook = nullptr; }

    /// What the start of the application does before any login.
    void launch() {
        servers->connect();
        Connection::setConfig(servers->configuration());
        Config::setSetting("auth_key", servers->configuration()["auth_key"]);
        kit::loadCatalogs();
        kit::followUserUpdates();
        for (const char* name : {"wheel_of_fortune_fb", "mines_drop_chance"})
            TesselAssets::instance().getAssets().addObject(name, kit::shippedConfig(name));
        EventManager::add(NetworkEvent::AUTH_OK, nullptr, Accounts::confirm);
        for (const char* type : {NetworkEvent::AUTH_OK, NetworkEvent::NETWORK_ERROR})
            EventManager::add(type, nullptr, [this, type] { heard.emplace_back(type); });
        appState().langReady = true;
        facebook = kit::FakeNetwork::install(ME, {kit::person("1", "Bea")}, {kit::person("2", "Cat")});
        step(0);
    }
    /// Ends the run as a kill does, and launches again at the same hour.
    void relaunch(const std::optional<eng::Config>& config = {}) {
        const double now = wallMs();
        facebook = nullptr;
        config ? restart(*config) : restart();
        setWallClock(now);
        launch();
    }
    /// The same on one of the player's devices, which has a storage of its own.
    void pickUp(const std::string& device) {
        relaunch(eng::Config{.backend = Backend::Null, .storageDir = concat(folder(), "/", device)});
        identifiers().idfa = "A";
        CachedSharedManager::setSetting(SharedManager::KEY_UINFO, SharedManager::NID, device); // made by chance
    }

    /// Makes the account the one that the next login reaches, and gives its network.
    std::string networkOf(const std::string& account) {
        const size_t end = account.find('/');
        if (end != std::string::npos)
            facebook->me = kit::person(account.substr(end + 1));
        return account.substr(0, end);
    }
    /// Makes that network's save the player's, and begins its authentication.
    void enter(const std::string& network) {
        Connection::cancelCurrentRequests();
        connectionState().AuthSocReady = false;
        heard.clear();
        OxaSocApi::setNetwork(network);
        bool loaded = false;
        OxaSocApi::init(Value::object(), [&] { loaded = true; });
        ASSERT_TRUE(loaded || stepUntil([&] { return loaded; }, 1000));
        replacePlayer();
        UserLevels::setLevels(nullptr);
        UserCraftItems::clear();
        Accounts::enter(OxaSocApi::network_user_id());
        Connection::countSecuredWin();
        Connection::processResponseObject(Saves::load(), true);
        Connection::auth();
    }
    /// The same to its end; then the servers forget what they were asked.
    void logIn(const std::string& network) {
        enter(network);
        ASSERT_TRUE(stepUntil([this] { return !heard.empty(); }, 20'000));
        ASSERT_TRUE(connectionState().AuthSocReady);
        servers->forgetCalls();
    }

    // Playing.
    void start() {
        Connection::startLevel({}, [] { screenState().screen = GAME_SCREEN; });
    }
    void end(int level, bool won) {
        if (won)
            UserLevels::addLevelWin(level, 1000, 2);
        Connection::endGame(level, 1000, won ? Game::END_GAME_WIN : Game::END_GAME_LOSE_MOVE, {}, 2);
        screenState().screen = MIRELWORLD_SCREEN;
    }
    static const Booster& item(int id) { return *ShopListItems::getBoosterById(id); }
    /// Turns the clock of the device, and that of the servers with it; no timer runs meanwhile.
    static void wait(double seconds) { setWallClock(wallMs() + seconds * 1000); }

    // The save.
    static Value saved(const std::string& network = "") { return Saves::load(network, false); }
    static Value user(const std::string& network = "") { return saved(network)["user"]; }
    static int savedBoosters(int id, const std::string& network = "") {
        for (const Value& entry : saved(network)["user_boosters"].items())
            if (entry["booster_id"].toInt() == id)
                return entry["count"].toInt();
        return 0;
    }
    static void setUser(std::string_view fields) {
        Value changed = user();
        for (const auto& [field, value] : json(fields).entries())
            changed.set(field, value);
        Saves::save(Value::object({{"user", changed}}));
        kit::loadPlayer();
    }

    // Answers of the test's own.
    void gameServerSays(std::string_view reply, double afterMs = 0) {
        kit::serve(servers->addressOf(Service::GameServer), Base64Fast::encodeString(reply), 200, afterMs);
    }
    void backendSays(std::string_view reply, double afterMs = 0) {
        kit::serve(servers->addressOf(Service::SaveBackend), reply, 200, afterMs);
    }

    /// Lets that dialog be asked for. It counts as open from then on, and `opened` gives its data.
    static void allowDialog(DialogId id) {
        struct Unseen : TesselBaseDialog {
            void load() override {}
        };
        DialogManager::addRows({{id, [] { return make<Unseen>(); }}});
    }
    template <class Fields>
    static const Fields* opened(DialogKey<Fields> key) {
        const TesselBaseDialog* dialog = DialogManager::isVisible(key) ? DialogManager::currentDialog() : nullptr;
        return dialog ? dialog->request().template record<Fields>() : nullptr;
    }

    /// Notes in `ends` how a command ended: "done", or the reason.
    OnDone done() {
        return [this] { ends.emplace_back("done"); };
    }
    OnError failed() {
        return [this](const std::string& reason) { ends.push_back(reason); };
    }

    std::optional<kit::Servers> servers{std::in_place};
    Ref<kit::FakeNetwork> facebook;
    std::vector<std::string> heard; ///< the ends of authentications
    std::vector<std::string> ends;
};

/// With a player who is authenticated on that network.
class LocalTest : public ClientTest {
protected:
    LocalTest() { logIn(CurrentNetwork::NO); }
};
class FacebookTest : public ClientTest {
protected:
    FacebookTest() { logIn(CurrentNetwork::FBMOBILE); }
};

} // namespace game
