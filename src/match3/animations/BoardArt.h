#pragma once

#include "assets/TesselAssets.h"
#include "engine/display/Image.h"

#include <string>

namespace game {

/// A new image of a texture of the loaded packs. None when they lack it; the registry logs that.
inline Ref<Image> findImage(const std::string& name) {
    return TesselAssets::instance().getImage(name).as<Image>();
}

} // namespace game
