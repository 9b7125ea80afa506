#include "kit/Player.h"

#include "engine/base/RunState.h"
#include "engine/formats/Json.h"
#include "kit/Folders.h"
#include "player/User.h"
#include "player/catalog/Catalogs.h"
#include "player/catalog/LocationList.h"
#include "player/model/UserBoosters.h"
#include "player/model/UserCraftItems.h"
#include "player/model/UserLevels.h"
#include "player/saves/Saves.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"
#include "state/ServerClock.h"
#include "state/ServerSettings.h"

#include <fstream>
#include <iterator>

namespace kit {

using namespace game;

namespace {

struct UserFollower : Object {
    void takeOver(NetworkEvent& event) { player().updateFromObject(event.param); }
};

} // namespace

Value shippedConfig(std::string_view name) {
    std::ifstream file(sourceFolder() + "/content/config/" + std::string(name) + ".json");
    return parseJson(std::string(std::istreambuf_iterator<char>(file), {}));
}

void loadCatalogs() {
    serverSettings().INITIAL_USER = shippedConfig("config")["initial_user"];
    initCatalogs(shippedConfig);
}

void givePlayer(const Progress& progress) {
    const Value save = Saves::createNewSave();
    Value user = save["user"];
    user.set("mirel_level", progress.mirelLevel).set("level", progress.level).set("coins", progress.coins);
    user.set("life", progress.lives.value_or(Saves::getUserMaxLivesFromSave(save)));
    user.set("life_time", ServerClock::getUnixTime());
    for (int level = LocationList::LEVELS_OFFSET + 1; level < progress.mirelLevel; ++level)
        save["levels"].push(Value::object({{"level_id", level}, {"score", 1000}, {"stars", 2}, {"win_count", 1}}));
    for (const auto& [id, count] : progress.boosters)
        save["user_boosters"].push(Value::object({{"booster_id", id}, {"count", count}, {"expires", -1}}));
    Saves::save(save);
    loadPlayer();
    player().resetMirelWorldLevelUp();
}

void loadPlayer() {
    const Value save = Saves::load();
    UserLevels::setLevels(save["levels"]);
    UserCraftItems::clear();
    UserCraftItems::setList(save["resources"]);
    UserBoosters::updateFromArray(save["user_boosters"]);
    player().updateFromObject(save["user"]);
}

void followUserUpdates() {
    GLOBAL_DISPATCHER().on(NetworkEvent::UPDATE_USER, &runState<UserFollower>(), &UserFollower::takeOver);
}

PlayerTest::PlayerTest(eng::Config config) : EngineTest(std::move(config)) {
    loadCatalogs();
    followUserUpdates();
    givePlayer();
}

void PlayerTest::restartWithPlayer() {
    const double now = wallMs();
    restart();
    setWallClock(now);
    loadCatalogs();
    followUserUpdates();
    loadPlayer();
}

} // namespace kit
