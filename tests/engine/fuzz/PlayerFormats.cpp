#include "engine/fuzz/PlayerFormats.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "engine/formats/Json.h"
#include "engine/time/Run.h"
#include "kit/FakeNetwork.h"
#include "kit/Player.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "player/model/Game.h"
#include "player/model/UserLevels.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "server/replies/ReplyMerge.h"
#include "social/friends/FriendsManager.h"
#include "state/SharedManager.h"

#include <climits>
#include <stdexcept>

namespace fuzz {

using namespace game;

namespace {

void expect(bool holds, const char* promise) {
    if (!holds)
        throw std::logic_error(promise);
}

/// A run with the catalogs, no save and no servers.
void launch() {
    Log::setEnabled(false);
    Saves::clearSave();
    kit::loadCatalogs();
    kit::followUserUpdates();
    TesselAssets::instance().getAssets().addObject("wheel_of_fortune_fb", kit::shippedConfig("wheel_of_fortune_fb"));
    FriendsManager::instance().addAppFriend(kit::person("1"));
}

void play() {
    Connection::auth();
    expect(stepUntil([] { return connectionState().AuthSocReady; }, 1000), "The player gets in");

    bool started = false;
    Connection::startLevel({}, [&] { started = true; });
    step(0);
    expect(started, "A level starts");
    const int level = player().mirel_level();
    expect(level > LocationList::LEVELS_OFFSET, "The player stands on a level");
    UserLevels::addLevelWin(level, 1000, 3);
    Connection::endGame(level, 1000, Game::END_GAME_WIN);
    Connection::addLives(1);
    Connection::wheel({});

    const int coins = player().coins();
    expect(Connection::addPurchasedItem("sell_out") && Connection::addPurchasedItem("starterpack"),
           "Products are known");
    step(0);
    expect(player().coins() > coins || player().coins() == INT_MAX, "Paid coins arrive");
    const Value stored = SharedManager::getSharedObjectData(Saves::PREFIX_SAVE_NAME + CurrentNetwork::network());
    expect(stored["user"]["coins"] == player().coins(), "They are on disk");
}

/// No error of the game is a refusal here.
template <class Read>
bool withoutErrors(Read read) {
    try {
        return read();
    } catch (const Error& error) {
        throw std::logic_error(error.message() + "\n" + error.stack());
    }
}

} // namespace

bool readSave(ByteView bytes) {
    const std::optional<Value> save = tryParseJson(textOf(bytes));
    return save && save->isObject() && withoutErrors([&] {
               launch();
               Saves::save(*save);
               play();
               return true;
           });
}

bool readReply(ByteView bytes) {
    return withoutErrors([&] {
        launch();
        if (!ReplyMerge::parseResponse(textOf(bytes)))
            return false;
        step(0);
        play();
        return true;
    });
}

} // namespace fuzz
