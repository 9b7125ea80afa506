#pragma once

#include "engine/formats/Value.h"
#include "ui/dialogs/DialogRequest.h"

#include <string>
#include <vector>

namespace game {

struct MineWheelData {
    int id = 0;             ///< of the mine
    int collectedStars = 0; ///< 0: those that the player has there
    Value rollData;         ///< {wonResources, winSector}: the tutorial's roll, in place of the server's
    int autoBuy = 0;        ///< not 0: spins for coins as soon as it is shown
};

struct BuildData {
    std::string building; ///< the id of the one that is shown
};

struct BuildingOfferData {
    Value building; ///< its entry in the catalog
    int level = 0;  ///< that was lost; 0 when the lives ran out
};

struct BuffData {
    std::string name; ///< of the building that was finished
    std::string effects;
};

struct BuildWindowData {
    Value set; ///< the record of a set of buildings
};

struct CraftWindowData {
    std::vector<Value> sets; ///< the records of those that its first tab lists
    int tab = 0;
    int page = 0;
};

namespace Dialogs {
inline constexpr DialogKey<MineWheelData> PopupWheel2{"PopupWheel2"};
inline constexpr DialogKey<BuildData> PopupBuildMobile{"PopupBuildMobile"};
inline constexpr DialogKey<BuildingOfferData> PopupBuildingOffer{"PopupBuildingOffer"};
inline constexpr DialogKey<BuffData> PopupBuff{"PopupBuff"};
inline constexpr DialogKey<BuildWindowData> PopupBuildWindow{"PopupBuildWindow"};
inline constexpr DialogKey<CraftWindowData> PopupCraftWindow{"PopupCraftWindow"};
} // namespace Dialogs

} // namespace game
