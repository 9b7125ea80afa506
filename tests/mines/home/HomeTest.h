#pragma once

#include "../../maps/first/FirstMapTest.h"
#include "mines/home/HomeLocation.h"
#include "mines/home/MapBuilding.h"
#include "player/model/UserCraftItems.h"
#include "showroom/Mines.h"
#include "ui/dialogs/requests/MineDialogs.h"

namespace game {

/// The whole program at the home, with the sample catalog.
class HomeTest : public FirstMapTest {
protected:
    void arriveHome(const std::map<int, int>& items, int coins = 100, int level = 26) {
        arriveAt(1008);
        Showroom::openMines();
        Showroom::giveCraftItems(items);
        Showroom::changeUser({{"coins", coins}});
        visit(level);
        kit::tap({1, 960});
        step(3000);
        map().mapGoToHomelocation({.now = true});
        step(500);
    }

    static HomeLocation& home() { return *HomeLocation::current(); }
    static MapBuilding& building(std::string_view name) { return *home().getBuildingByName(name); }
    /// The state that shows; −1 for none.
    static int stateOf(std::string_view name) {
        const auto& states = building(name).building().children();
        const auto shown = std::ranges::find_if(states, [](const auto& state) { return state->visible(); });
        return shown == states.end() ? -1 : static_cast<int>(shown - states.begin());
    }
    static DisplayObject& signOf(const std::string& name) {
        return kit::node("BuildPlate", &building(name).building());
    }

    static void tapAndSettle(kit::Spot spot) {
        kit::tap(spot);
        step(100);
        ASSERT_TRUE(Showroom::settle());
    }
    static DialogId open() { return DialogManager::currentDialogClass(); }
    static DisplayObject& inDialog(std::string_view path) { return kit::node(path, DialogManager::currentDialog()); }
    static std::string textAt(std::string_view path) { return dynamic_cast<TextField&>(inDialog(path)).text(); }
    static int owned(int id) { return UserCraftItems::getCountById(id); }
};

} // namespace game
