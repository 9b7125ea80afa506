// The home, and the dialogs of its buildings.
#include "app/ScreenTable.h"
#include "core/screen/DimensionManager.h"
#include "engine/input/Input.h"
#include "engine/time/Clock.h"
#include "engine/time/Run.h"
#include "maps/hud/ScreenMap.h"
#include "mines/build/sets/BuildAllItem.h"
#include "mines/build/sets/CraftItemRenderer.h"
#include "mines/home/BuildHintManager.h"
#include "mines/home/Buildings.h"
#include "mines/home/HomeLocation.h"
#include "mines/home/MapBuilding.h"
#include "player/catalog/ShopListItems.h"
#include "showroom/Mines.h"
#include "showroom/Sample.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/MineDialogs.h"
#include "ui/root/Root3d.h"
#include "widgets/map/FirstMapFace.h"

namespace game {
namespace {

using namespace Showroom;
using Items = std::map<int, int>;

constexpr int LEVEL = 26; ///< that opens the gazebo

void fillCatalog(const Items& items, int level = LEVEL) {
    openMines();
    changeUser({{"level", level}, {"isSplashShowed", true}});
    giveCraftItems(items);
}

/// Without the windows that greet a player, and without the level's start that would open by itself.
DisplayObject* openHome() {
    installScreenTable();
    Display::switchScreen(MAIN_SCREEN);
    stepUntil([] { return Display::isMapReady() && ScreenMap::instance()->isConstructed(); }, 10'000);
    DialogManager::clearQueue();
    DialogManager::hideDialog(DialogManager::currentDialog(), true);
    settle();
    input().tap(1, DimensionManager::H() / 2);
    step(2000);
    FirstMapFace::current()->setMinScale();
    FirstMapFace::current()->mapGoToHomelocation({.now = true});
    step(500);
    return ScreenMap::instance();
}

Sample home(std::string state, std::function<void()> before, std::function<void(DisplayObject&)> then = {}) {
    return {.state = std::move(state),
            .before = std::move(before),
            .then = std::move(then),
            .screen = "HomeLocation",
            .open = openHome};
}

std::function<void()> owning(Items items, int level = LEVEL) {
    return [=] { fillCatalog(items, level); };
}

std::function<void()> atHome(Items items, bool underTutorial = false, int level = LEVEL) {
    return [=] {
        fillCatalog(items, level);
        openHome();
        tutorialState().onScreen = underTutorial;
    };
}

DialogRequest build(int id) {
    return Dialogs::PopupBuildMobile({.building = std::to_string(id)});
}

/// The picture is taken two seconds later, just after their second stroke.
void startHammers(DisplayObject&) {
    after(1220, [] {
        for (const char* name : {"Fence", "Gazebo"})
            HomeLocation::current()->getBuildingByName(name)->playBuildAnimation({});
    });
}

/// The parts that no dialog lists.
void showParts(DisplayObject&) {
    BuildHintManager::show(540, 760, "Benchs", 0, Buildings::entryOf("Benchs")["need"]);
    const auto row = make<CraftItemRenderer>();
    row->setData(Ref(ShopListItems::getCraftItem(LOGS)));
    row->setPosition(90, 860);
    Root3d::instance().add(row);
    const auto all = make<BuildAllItem>(true, false, SetData(buildingSet()));
    all->setPosition(450, 1200);
    Root3d::instance().add(all);
    step(1000);
}

} // namespace

Samples homeSamples() {
    const Items some = {{HOUSE, 1}, {LOGS, 4}, {BARK, 1}};
    const Items enough = {{HOUSE, 1}, {LOGS, 4}, {BARK, 2}};
    Items all;
    for (int id = HOUSE; id <= DRAGON; ++id)
        all[id] = 1;
    const Value garden = craftItems()[std::to_string(GARDEN)], house = craftItems()[std::to_string(HOUSE)];
    const auto finished = [] {
        return Dialogs::PopupBuff({.name = "House", .effects = LangManager::get("build_bonus_2")});
    };
    return {
        home("as shipped",
             [] {
                 changeUser({{"level", LEVEL}, {"isSplashShowed", true}});
             }),
        home("sites", owning({}, 150)),
        home("built", owning(all, 150)),
        home("hammers", owning(some), startHammers),
        home("hint", owning(some), showParts),
        {build(GARDEN), "short", atHome(some)},
        {build(BENCHS), "ready", atHome(enough)},
        {build(HOUSE), "built", atHome(some)},
        {build(SUNCLOCK), "locked", atHome(some)},
        {build(ROCKS), "much later", atHome({{STONES, 8}}, false, 100)},
        {finished(), "", atHome(some)},
        {finished(), "tutorial", atHome(some, true)},
        {Dialogs::PopupBuildingOffer({.building = garden, .level = 12}), "lost level", owning({})},
        {Dialogs::PopupBuildingOffer({.building = house}), "no lives", atHome({})},
        {Dialogs::PopupBuildWindow({buildingSet()}), "", owning(enough)},
        {Dialogs::PopupCraftWindow({.sets = {buildingSet()}}), "sets", owning(some)},
        {Dialogs::PopupCraftWindow({.tab = 1}), "storeroom", owning(some)},
    };
}

} // namespace game
