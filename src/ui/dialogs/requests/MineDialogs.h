#pragma once

#include "engine/formats/Value.h"
#include "ui/dialogs/DialogRequest.h"

#include <string>

namespace game {

struct MineWheelData {
    int id = 0;             ///< of the mine
    int collectedStars = 0; ///< 0: those that the player has there
    Value rollData;         ///< {wonResources, winSector}: the tutorial's roll, in place of the server's
    int autoBuy = 0;        ///< not 0: spins for coins as soon as it is shown
};

struct BuildData {
    std::string building; ///< the id of the one that is shown first
};

struct BuildingOfferData {
    Value building; ///< its entry in the catalog
    int level = 0;
};

struct BuffData {
    std::string name; ///< of the building that was finished
    std::string effects;
};

struct BuildWindowData {
    Value set; ///< the record of a set of buildings
};

namespace Dialogs {
inline constexpr DialogKey<MineWheelData> PopupWheel2{"PopupWheel2"};
inline constexpr DialogKey<BuildData> PopupBuildMobile{"PopupBuildMobile"};
inline constexpr DialogKey<BuildingOfferData> PopupBuildingOffer{"PopupBuildingOffer"};
inline constexpr DialogKey<BuffData> PopupBuff{"PopupBuff"};
inline constexpr DialogKey<BuildWindowData> PopupBuildWindow{"PopupBuildWindow"};
inline constexpr DialogKey<> PopupCraftWindow{"PopupCraftWindow"};
} // namespace Dialogs

} // namespace game
