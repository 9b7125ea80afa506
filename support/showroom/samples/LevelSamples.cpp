// The dialogs that start, leave and continue a level.
#include "engine/formats/Json.h"
#include "rules/LevelParams.h"
#include "showroom/Company.h"
#include "showroom/Sample.h"
#include "ui/dialogs/requests/LevelDialogs.h"

namespace game {
namespace {

/// Gun shots, whose icon is no single picture, among ice, bombs and coloured clouds.
void nameRareGoals() {
    LevelParams::levelFile()["1007"].set("victory", parseJson(R"({"70": 4, "112": 2, "118": 12, "160": 120})"));
}

} // namespace

Samples levelSamples() {
    return {
        {Dialogs::PopupLevelStart({.id = 1007})},
        {Dialogs::PopupLevelStart({.id = 1018}), "friends", [] { Showroom::joinFriends(1018); }},
        {Dialogs::PopupLevelStart({.id = 1007}), "four goals", nameRareGoals},
        {Dialogs::PopupLevelStartBoss({.id = 1015})},
        {Dialogs::PopupLevelStartBoss({.id = 1015}), "vip", Showroom::giveVip},
        {Dialogs::PopupMineStart({.id = 10001}), "", [] { Showroom::copyLevel(10001); }},
        {Dialogs::PopupLevelExit},
    };
}

} // namespace game
