#pragma once

#include "engine/display/DisplayObject.h"
#include "player/catalog/CraftItemData.h"
#include "robot/monkey/Book.h"

/// What things give and cost, as the catalogs promise it and the screen shows it.
namespace game::Wares {

/// An item for coins.
struct Offer {
    int item = 0; ///< 0 for what no book counts: the spin in a mine, resources
    int price = 0;
    int charged = 0; ///< less when a sale has begun since the price was shown
    int finger = 0;  ///< that asks for it
};

/// What one costs now; none for item 0.
std::optional<int> chargedFor(int item);

/// What the button that this node belongs to sells, at the price that it shows.
std::optional<Offer> offerAt(DisplayObject& touched);
/// A count of 0 is the catalog's.
Deal item(int id, int count = 0);
/// Of the catalog's entry, for a player who has this so far.
Deal building(const CraftItemData& entry, const Stock& before);
/// Of a reward as the servers name it: {type, id, count}, or with the id in the type.
Deal reward(const Value& record);
/// Of a purchase as saves and servers note it.
Deal goods(const Value& record);
/// What is in a save; of timed items the seconds when it was written.
Stock stockIn(const Value& save);
/// How many seconds ago, by the game's clock, these were counted.
Stock waitsIn(const Value& save);
std::set<int> winsIn(const Value& save);
std::set<std::string> buildingsIn(const Value& save);
/// Paid for, with those whose prize is still to be granted.
int spinsIn(const Value& save);
/// Of the store; of a spin, every prize.
std::vector<Deal> product(const std::string& id);
/// The prize of the sector that the pointer shows in the wheel's dialog.
Deal prizeAtPointer(DisplayObject& dialog);

} // namespace game::Wares
