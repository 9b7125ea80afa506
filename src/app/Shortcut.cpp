#include "app/Shortcut.h"

#include "app/update/StoredPacks.h"
#include "core/config/Config.h"
#include "core/util/FileUtil.h"
#include "player/catalog/LocationList.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "shell/Display.h"
#include "state/ServerSettings.h"

namespace game {

void Shortcut::prepareStorage() {
    StoredPacks::adoptInstalled();
    FileUtil::copyInstalled(std::string("application/") + Config::CONFIG_JSON, Config::CONFIG_JSON);
}

void Shortcut::cutOffBackends() {
    ServerSettings& settings = serverSettings();
    for (std::string* address : {&settings.MOBILE_BACKEND, &settings.SOCIAL_BACKEND_FB, &settings.SOCIAL_BACKEND_MM,
                                 &settings.SOCIAL_BACKEND_OK, &settings.SOCIAL_BACKEND_VK})
        address->clear();
}

void Shortcut::prepareSave() const {
    Value user = Saves::load("", false)["user"];
    // Past the first level, which either map would start by itself.
    user.set("isSplashShowed", true).set("mirel_level", LocationList::FIRST_MIREL_LEVEL + 1);
    if (screen == MAIN_SCREEN)
        user.set("level", 2);
    if (level && *level != LocationList::FIRST_MIREL_LEVEL)
        user.set(*level > LocationList::FIRST_MIREL_LEVEL ? "mirel_level" : "level", *level);
    Saves::save(Value::object({{"user", user}}));
}

void Shortcut::go() const {
    if (screen == MIRELWORLD_SCREEN)
        return;
    const int number = level.value_or(LocationList::FIRST_MIREL_LEVEL);
    Display::whenMapReady([target = screen.value_or(GAME_SCREEN), number] {
        if (target != GAME_SCREEN)
            return Display::switchScreen(target);
        Connection::startLevel(Value::object({{"level_id", number}}), [number] { Display::startLevel(number); });
    });
}

} // namespace game
