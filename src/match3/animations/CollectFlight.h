#pragma once

#include "engine/display/Image.h"
#include "engine/display/Sprite.h"
#include "ui/animation/IAnimation.h"

#include <array>
#include <optional>
#include <string>

namespace eng {
class Tween;
}

namespace game {

class ParticleTrail;

/// Something on its way to where it is collected: a picture pops out, spins to the landing point with a trail of smoke
/// and ghosts, bounces there and vanishes. A subclass gives the recipe.
///
/// Put it where it starts and add it to a layer. It calls back at the landing and later removes itself. Without its
/// art it does both after a moment.
class CollectFlight : public Sprite {
public:
    /// Seconds for one step of the picture's scale.
    static constexpr double TARGET_SCALE_DELAY = 0.2;

    struct Recipe {
        std::string atlas;
        std::string target;
        bool targetInAtlas = true; ///< otherwise it may lie in any pack
        std::string smoke;         ///< in the atlas; empty: no trail
        std::string noArtWarning;
        Point start; ///< of the target; ghosts start at the origin
        /// The first scale, two as it pops out and three as it lands.
        std::array<double, 6> scales = {0.2, 1.5, 1, 2, 0.9, 1};
        std::optional<double> startScale; ///< comes before all of these
        double moveDelay = 0.8;           ///< seconds of a ghost's flight; the target's shortest is 0.3 of it
        int ghosts = 0;
        double ghostDelay = 0.03; ///< seconds from one ghost to the next
        bool spins = true;
    };

    /// `landingPoint` is on the stage.
    CollectFlight(Recipe recipe, Point landingPoint, OnComplete onComplete);
    ~CollectFlight() override;
    void dispose() override;

protected:
    void made() override;
    /// When it is first on the stage.
    virtual void build();
    virtual void endWithoutArt();
    bool hasArt() const { return _target != nullptr; }
    /// Calls back and goes.
    void end();

private:
    bool createPictures();
    Ref<Image> addPicture();
    double takeScale();
    void stepScale(int steps, bool disposeAfter);
    void fly();
    Tween* moveToGoal(Image* picture, double seconds, std::string_view curve);
    void addGhost();
    void land();

    Recipe _recipe;
    Point _landingPoint; ///< in own coordinates once the flight is built
    OnComplete _onComplete;
    size_t _scalesTaken = 0;
    int _ghosts = 0;
    Ref<Texture> _texture;
    Ref<Image> _target;
    Ref<ParticleTrail> _smoke;
};

} // namespace game
