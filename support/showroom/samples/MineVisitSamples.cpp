// A mine on the map and from inside, and the map tutorial that leads there.
#include "app/ScreenTable.h"
#include "core/screen/DimensionManager.h"
#include "engine/input/Input.h"
#include "engine/time/Run.h"
#include "player/catalog/CraftResources.h"
#include "player/catalog/LocationList.h"
#include "player/model/UserLevels.h"
#include "showroom/Mines.h"
#include "showroom/Sample.h"
#include "showroom/Tourist.h"
#include "state/TutorialState.h"
#include "tutorials/map/MapTour.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/root/Root3d.h"
#include "widgets/map/FirstMapFace.h"
#include "widgets/mine/MineController.h"

namespace game {
namespace {

using Showroom::MINE;

constexpr int PAST_THE_MINE = 9;

/// On that level of the first world, with so many of the mine's levels won.
std::function<void()> playerOn(int level, int mineLevels = 0) {
    return [=] {
        Showroom::openMines();
        Showroom::changeUser({{"level", level}, {"isSplashShowed", true}});
        for (int won = 1; won < level; ++won)
            UserLevels::addLevelWin(won, 100, won % 3 + 1);
        for (int won = 0; won < mineLevels; ++won)
            UserLevels::addLevelWin(MINE * LocationList::MINE_RANK + won, 100, 3 - won % 3);
    };
}

/// Without the windows that greet a player, and without a level's start that opens by itself.
void enter(int screen) {
    installScreenTable();
    Display::switchScreen(screen);
    stepUntil(Display::isMapReady, 10'000);
    DialogManager::clearQueue();
    DialogManager::hideDialog(DialogManager::currentDialog(), true);
    Showroom::settle();
    input().tap(DimensionManager::W() - 1, DimensionManager::H() / 2);
    step(500);
}

Sample onMap(std::string state, std::function<void()> before, std::function<void(DisplayObject&)> then = {}) {
    const auto open = [] {
        enter(MAIN_SCREEN);
        FirstMapFace::current()->mapGoToMine(MINE, true);
        return FirstMapFace::current()->getMineByID(MINE).sprite();
    };
    return {.state = std::move(state),
            .before = std::move(before),
            .then = std::move(then),
            .screen = "MapMine",
            .open = open};
}

void holdDown(DisplayObject& mine) {
    const Point middle = mine.boundsIn(nullptr).center();
    input().down(Input::FINGER, middle.x, middle.y);
}

void coolDown(DisplayObject&) {
    CraftResources::updateMineTimeLeftToRestore(MINE, Showroom::MINE_COOLDOWN / 3);
}

Sample inside(std::string state, int levelsWon) {
    const auto open = [] {
        MineController::setMineId(MINE);
        MineController::setLocationName(CraftResources::getMineData(MINE)->locationName);
        enter(MINE_LOCATION);
        return dynamic_cast<DisplayObject*>(Display::mineLocation());
    };
    return {.state = std::move(state),
            .before = playerOn(PAST_THE_MINE, levelsWon),
            .screen = "MineLocation",
            .open = open};
}

Sample tour(std::string state, const char* token) {
    const auto open = [token] {
        MapTour::install();
        enter(MAIN_SCREEN);
        return Tourist::followTo(token) ? Root3d::instance().gameContainer().find("MapTour") : nullptr;
    };
    return {.state = std::move(state),
            .before = playerOn(TutorialState::LEVEL_MAP_TUTOR),
            .screen = "MapTour",
            .open = open};
}

} // namespace

Samples mineVisitSamples() {
    constexpr int ALL = MineController::MINE_LEVELS_COUNT;
    return {
        onMap("ruin", playerOn(4), holdDown),
        onMap("open", playerOn(PAST_THE_MINE)),
        onMap("free spin", playerOn(PAST_THE_MINE, ALL), holdDown),
        onMap("cooling down", playerOn(PAST_THE_MINE, ALL), coolDown),
        inside("first visit", 0),
        inside("three won", 3),
        inside("completed", ALL),
        tour("home", "tutorial_map_home"),
        tour("mine", "tutorial_map_mine"),
        tour("wheel", "tutorial_map_wheel"),
        tour("house", "tutorial_build_3"),
        tour("house built", "tutorial_map_built"),
        tour("missing logs", "tutorial_map_source"),
        tour("first level", "tutorial_map_level"),
    };
}

} // namespace game
