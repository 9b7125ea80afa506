// Both maps under their HUD, and the dialogs of the maps.
#include "app/ScreenTable.h"
#include "core/screen/DimensionManager.h"
#include "device/GameService.h"
#include "engine/input/Input.h"
#include "engine/time/Run.h"
#include "maps/hud/ScreenMap.h"
#include "player/model/UserLevels.h"
#include "shell/Display.h"
#include "showroom/Company.h"
#include "showroom/Sample.h"
#include "showroom/Showroom.h"
#include "social/OxaSocApi.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/MapDialogs.h"

namespace game {
namespace {

constexpr double COMIC_MS = 6500;

/// Without the windows that greet a player.
DisplayObject* openScreen(int screen) {
    installScreenTable();
    Display::switchScreen(screen);
    stepUntil([] { return Display::isMapReady() && ScreenMap::instance()->isConstructed(); }, 10'000);
    DialogManager::clearQueue();
    DialogManager::hideDialog(DialogManager::currentDialog(), true);
    Showroom::settle();
    return ScreenMap::instance();
}

DisplayObject* openMap() {
    return openScreen(MIRELWORLD_SCREEN);
}

/// The levels before that one are won. `look` is the level in the middle of the screen.
Sample firstWorld(int level, int look = NO_LEVEL) {
    return {.state = "level " + std::to_string(level) + (look == NO_LEVEL ? "" : " at " + std::to_string(look)),
            .before =
                [=] {
                    Showroom::changeUser({{"level", level}, {"isSplashShowed", level > 1}});
                    for (int won = 1; won < level; ++won)
                        UserLevels::addLevelWin(won, 100, won % 3 + 1);
                    screenState().lastLevelClicked = look;
                },
            .then =
                [](DisplayObject&) {
                    input().tap(DimensionManager::W() - 1,
                                DimensionManager::H() / 2); // or the level's start would open by itself
                    step(2000);
                },
            .screen = "Map",
            .open = [] { return openScreen(MAIN_SCREEN); }};
}

std::function<void()> atLevel(int level) {
    return [level] { Showroom::changeUser({{"mirel_level", level}}); };
}

void onMirelsMap() {
    atLevel(1050)();
    screenState().screen = MIRELWORLD_SCREEN;
}

/// Its closing unlocks an achievement.
Sample finished(FinishLocationData location, std::string state = {}, int level = Showroom::MIREL_LEVEL) {
    return {Dialogs::PopupFinishLocation(location), std::move(state), [level] {
                atLevel(level)();
                OxaSocApi::setGameService(&GameService::instance());
            }};
}

} // namespace

Samples mapSamples() {
    return {
        {.state = "beginner", .before = atLevel(1002), .screen = "ScreenMap", .open = openMap},
        {.state = "with friends",
         .before = [] { Showroom::joinFriends(Showroom::MIREL_LEVEL); },
         .then = tapping("row.ElementsSettings.BtnSettings"),
         .screen = "ScreenMap",
         .open = openMap},
        {.state = "end of the world",
         .before =
             [] {
                 atLevel(1120)();
                 for (int won = 1106; won <= 1120; ++won)
                     UserLevels::addLevelWin(won, 100, won % 3 + 1);
             },
         .screen = "ScreenMap",
         .open = openMap},
        firstWorld(1),
        firstWorld(20),
        firstWorld(50),
        firstWorld(50, 59),
        firstWorld(130),
        firstWorld(240),
        {.request = Dialogs::SplashScreenSoc({}), .then = [](DisplayObject&) { step(COMIC_MS); }},
        {Dialogs::PopupLocationPreview, "second world", onMirelsMap},
        {Dialogs::PopupLocationPreview, "first world",
         [] {
             Showroom::changeUser({{"level", 31}});
         }},
        {Dialogs::PopupMirelWorld},
        finished({.locationID = 3, .isMW = true}),
        finished({.locationID = 8, .isMW = true}, "last", 1120),
        finished({.locationID = 8}, "first world"),
    };
}

} // namespace game
