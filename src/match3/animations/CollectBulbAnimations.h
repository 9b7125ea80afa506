#pragma once

#include "match3/animations/CollectFlight.h"

namespace game {

/// A piece on its way to a goal: its cell flashes, and a small bottle or frog of its colour flies with a
/// trail and two ghosts.
class CollectBulbAnimations : public CollectFlight {
public:
    // Seconds.
    static constexpr double TARGET_MOVE_DELAY = 0.6;      ///< the flight of a ghost
    static constexpr double OTHER_TARGET_ADD_DELAY = 0.1; ///< from one ghost to the next

    /// `landingPoint` is on the stage.
    CollectBulbAnimations(int fruitType, int color, Point landingPoint, OnComplete onComplete = {});

private:
    void build() override;
    /// Then the flash is all there is to wait for.
    void endWithoutArt() override {}
    void destroyMatch();

    int _rank;
    int _color;
    Ref<DisplayObject> _match;
};

} // namespace game
