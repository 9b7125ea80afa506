// The HUD over Mirel's map, and the dialogs of the maps.
#include "app/ScreenTable.h"
#include "device/GameService.h"
#include "engine/time/Run.h"
#include "maps/hud/ScreenMap.h"
#include "shell/Display.h"
#include "showroom/Company.h"
#include "showroom/Sample.h"
#include "showroom/Showroom.h"
#include "social/OxaSocApi.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/MapDialogs.h"

namespace game {
namespace {

// Game time that the splash screen's comic is given to run before the sample counts as reached.
constexpr double COMIC_MS = 6500;

/// Without the windows that greet a player.
DisplayObject* openMap() {
    // The table of screens has to be installed before the switch, which looks for a screen by its
    // name.
    installScreenTable();
    Display::switchScreen(MIRELWORLD_SCREEN);
    // The map is built over several steps, so `instance()` is asked only once the display reports
    // it ready. The wait is limited to 10,000 ms.
    stepUntil([] { return Display::isMapReady() && ScreenMap::instance()->isConstructed(); }, 10'000);
    // The queue is emptied before the current dialog is hidden, so that no waiting one can take
    // its place.
    DialogManager::clearQueue();
    DialogManager::hideDialog(DialogManager::currentDialog(), true);
    Showroom::settle();
    return ScreenMap::instance();
}

// Returns the change instead of making it, so it can serve as a sample's `before`; others call the
// result at once.
std::function<void()> atLevel(int level) {
    return [level] { Showroom::changeUser({{"mirel_level", level}}); };
}

// The location preview is sampled for two worlds. This one sets both the level and the current
// screen, while "first world" changes only `level`.
void onMirelsMap() {
    atLevel(1050)();
    screenState().screen = MIRELWORLD_SCREEN;
}

/// Its closing unlocks an achievement.
Sample finished(FinishLocationData location, std::string state = {}, int level = Showroom::MIREL_LEVEL) {
    // The game service is set beforehand because the achievement is reported when the dialog
    // closes.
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
