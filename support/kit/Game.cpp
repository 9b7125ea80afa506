#include "kit/Game.h"

#include "app/update/StoredPacks.h"
#include "core/events/EventManager.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"
#include "engine/time/Run.h"
#include "player/User.h"
#include "player/saves/Saves.h"
#include "shell/Display.h"
#include "state/CurrentNetwork.h"
#include "state/NetworkEvent.h"
#include "state/SharedManager.h"

namespace kit {

using namespace game;

namespace {

struct BlankMap : Sprite, WorldMapFace {
    explicit BlankMap(ScreenTable::Ready onReady) : onReady(std::move(onReady)) {}
    void made() override {
        // As the real one does; otherwise the player would be invited into this world.
        SharedManager::setSetting(SharedManager::KEY_COOKIES,
                                  SharedManager::KEY_VISIT_MIRELWORLD + CurrentNetwork::network(), 1);
        after(0, onReady, this);
    }
    DisplayObject& scenery() override { return *this; }

    ScreenTable::Ready onReady;
};

struct BlankHud : Sprite, MapHudFace {
    void showUI() override {}
    void setMineState(bool) override {}
    DisplayObject* coinsTarget() override { return nullptr; }
    DisplayObject* shopTarget() override { return nullptr; }
};

/// The first authentication is the first moment at which there is a save.
void changeUserOnce(const Value& fields) {
    EventManager::add(NetworkEvent::AUTH_OK, nullptr, [fields, done = false]() mutable {
        if (std::exchange(done, true))
            return;
        Value user = Saves::load("", false)["user"];
        for (const auto& [key, value] : fields.entries())
            user.set(key, value);
        Saves::save(Value::object({{"user", user}}));
        player().updateFromObject(user);
    });
}

} // namespace

void launchGame(Servers& servers, const GameStart& start) {
    servers.connect();
    if (!start.download && !files().exists(StoredPacks::versionXMLFileName()))
        StoredPacks::adoptInstalled();
    if (start.user.isObject())
        changeUserOnce(start.user);
    LaunchOptions options = start.options;
    if (options.assetHost.empty())
        options.assetHost = servers.settings().address;
    launch(options);
}

bool startGame(Servers& servers, const GameStart& start) {
    launchGame(servers, start);
    return stepToHandOver();
}

bool stepToHandOver(double maxMs) {
    return stepUntil([] { return !screenState().isNoScreen(); }, maxMs);
}

bool stepToFirstScreen(double maxMs) {
    return stepToHandOver(maxMs) &&
           stepUntil([] { return !screenState().changingScreen && !Display::menuPanel(); }, maxMs);
}

void useBlankMap() {
    screenTable().mirelWorld = [](ScreenTable::Ready onReady) { return make<BlankMap>(std::move(onReady)); };
    screenTable().mapHud = [] { return make<BlankHud>(); };
}

} // namespace kit
