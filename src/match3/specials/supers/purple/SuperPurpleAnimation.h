#pragma once

#include "core/Prelude.h"
#include "engine/base/Callback.h"
#include "engine/display/Sprite.h"

namespace game {

/// An empty container: it shows nothing, keeps to the origin and never calls back, so no task may wait for it. What is
/// seen of the purple super is `Purple5Start`, `Purple5Action` and `Purple5AddLightings`.
class SuperPurpleAnimation : public Sprite {
public:
    explicit SuperPurpleAnimation(Point, Callback<> = {}) {} ///< nothing here calls it
};

} // namespace game
