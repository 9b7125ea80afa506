#pragma once

#include "engine/formats/Value.h"
#include "ui/dialogs/TesselBaseDialog.h"

#include <functional>
#include <string_view>

/// As much of the game as a dialog needs, in simulated time and without the start's loading screen: the real packs,
/// fonts, texts and catalogs, a player with a save, the root, the dialog manager and its table. The gallery and the
/// tests of dialogs stand on it.
namespace game::Showroom {

/// The player that open() makes: the levels before this one are won with two stars, and all lives are there.
constexpr int MIREL_LEVEL = 1020;
constexpr int COINS = 100;

/// In a run whose `dataDir` has the packs. Without a configuration it takes one that names no server.
void open(std::string_view language = "en", const Value& config = {});

/// Lets `change` write into the save, and fills the player's models from that.
void changeSave(const std::function<void(Value save)>& change);
/// The same for fields of its `user`: `changeUser({{"life", 0}})`.
void changeUser(std::initializer_list<Value::Entry> fields);
/// Makes the player a VIP for a month.
void giveVip();
/// Makes a level that is not shipped, such as one of a mine, as a copy of one that is.
void copyLevel(int level, int original = 1007);

/// Moves time until no dialog loads or slides, and the sheet has faded. False when that never comes.
bool settle();
/// Asks for the dialog, and settles. None when it is not the open one then.
TesselBaseDialog* show(const DialogRequest& request);
/// Touches a place of the node that nothing covers. False when there is none.
bool tap(DisplayObject& node);

} // namespace game::Showroom
