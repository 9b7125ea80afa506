#pragma once

#include "core/Prelude.h"

namespace eng {
class DisplayObject;
class Sprite;
} // namespace eng

namespace game {

class MapLevel;

/// Shows the one bubble with a level's board above its button, on whichever map is there.
class PreviewLevelManager {
public:
    PreviewLevelManager() = delete;

    /// Above the player's own level it dims the player's chip, which stands in its way.
    static void show(MapLevel* button, Sprite& container, const MapLevel* playersButton, DisplayObject* playersChip,
                     int offsetX = 0);
    /// Harmless when nothing is shown.
    static void hide();

    // The bubble is made at the first show(), and kept until destruct().
    static void init();
    static void destruct();
};

} // namespace game
