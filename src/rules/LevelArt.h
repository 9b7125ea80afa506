#pragma once

#include "assets/LevelAssetNeeds.h"

namespace game {

class LevelParams;

/// What the level can show, for `TesselAssets::addAssets`.
LevelAssetNeeds assetNeedsOf(const LevelParams& level);

} // namespace game
