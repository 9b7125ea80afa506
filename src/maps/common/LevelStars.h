#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

namespace game {

class AssetStores;

/// The one to three stars above a level's button.
class LevelStars : public Sprite {
public:
    LevelStars();

    /// Replaces what it shows. Animated, the stars spin in a second apart.
    void draw(int stars, const AssetStores* assets, bool animate);
    /// From the middle of the first star to that of the last.
    double span() const { return _span; }

private:
    double _span = 0;
};

} // namespace game
