#include "assets/TesselAtlas.h"

namespace game::TesselAtlas {

std::vector<std::string> getStartGameAtlas() {
    return {CRYSTALLS_ATLAS_NAME, INGRIDIENDS_ATLAS_NAME, COMMON_ATLAS_NAME};
}

std::vector<std::string> getGameAtlas() {
    return {FOLDER_MATCH3, ANIM_SUPER_BOTTLE_MATCH45, ATLAS_BOTTLES_GRADATION, ATLAS_BOTTLES_SMOKE};
}

} // namespace game::TesselAtlas
