#pragma once

#include "engine/display/Image.h"
#include "engine/display/Sprite.h"
#include "ui/animation/IAnimation.h"

namespace eng {
class Emitter;
class Tween;
} // namespace eng

namespace game {

/// A piece on its way to a goal: its cell flashes, and a bulb of its colour pops out, spins to the landing point with
/// a trail of smoke and two ghosts, bounces there and vanishes.
///
/// Put it where the bulb starts and add it to a layer. It calls back at the landing and later removes itself.
class CollectBulbAnimations : public Sprite {
public:
    // Seconds.
    static constexpr double TARGET_SCALE_DELAY = 0.2;     ///< one step of the bulb's scale
    static constexpr double TARGET_MOVE_DELAY = 0.6;      ///< the flight of a ghost
    static constexpr double OTHER_TARGET_ADD_DELAY = 0.1; ///< from one ghost to the next

    /// `landingPoint` is on the stage.
    CollectBulbAnimations(int fruitType, int color, Point landingPoint, OnComplete onComplete = {});
    ~CollectBulbAnimations() override;
    void dispose() override;

private:
    void made() override;
    void build();
    void destroyMatch();
    Ref<Image> addBulb();
    double takeScale();
    void stepScale(int steps, bool disposeAfter);
    void fly();
    Tween* spinToGoal(Image* bulb, double seconds, std::string_view curve);
    void addGhost();
    void land();

    int _rank;
    int _color;
    Point _landingPoint; ///< in own coordinates once the flight is built
    OnComplete _onComplete;
    size_t _scalesTaken = 0;
    int _ghosts = 0;
    Ref<Texture> _bulbTexture;
    Ref<DisplayObject> _match;
    Ref<Image> _target;
    Ref<Emitter> _smoke;
};

} // namespace game
