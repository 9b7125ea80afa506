#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

/// What the services of offers and banners might send.
namespace game::Showroom {

/// "spring": 25 coins for level 4; 40 coins, two boosters and a life for level 5; two lives for level 30.
Value sampleOffer();
/// Also serves its picture.
Value sampleBanner(int width = 860, int height = 560);

} // namespace game::Showroom
