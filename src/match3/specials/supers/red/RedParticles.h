#pragma once

#include "engine/display/Sprite.h"
#include "ui/animation/IAnimation.h"

#include <functional>

namespace game {

// The small pictures of a red super's shots. Points are in board pixels.

/// A family of pictures of one texture, each of which moves or fades by a tween of its own and goes at its end.
class Particle : public Sprite {
protected:
    explicit Particle(const char* textureId) : _textureId(textureId) {}

    /// A new child with its pivot in its middle.
    Ref<DisplayObject> getImage(Point at);
    /// For a trail: flies a picture, shrinking, for `seconds` and the longer the farther it goes.
    static void drift(DisplayObject& image, Point to, double seconds, double fromScale, double toScale);

private:
    const char* _textureId;
};

/// Flies head first, and stretches on a long way.
class RedDropletParticle : public Particle {
public:
    RedDropletParticle() : Particle("Red5Droplet") {}
    void launch(Point start, Point finish, std::function<void()> onUpdate, std::function<void()> onLanded);
    Point imagePositon() const { return _image->position(); }

private:
    Ref<DisplayObject> _image;
};

/// The stars that follow a droplet from `firstPoint`.
class RedStarParticle : public Particle {
public:
    explicit RedStarParticle(Point firstPoint) : Particle("Red5Star"), _firstPoint(firstPoint) {}
    void launch(Point droplet, Point finish);

private:
    Point _firstPoint;
};

/// The bubbles that do so.
class RedBubbleParticle : public Particle {
public:
    explicit RedBubbleParticle(Point firstPoint) : Particle("Red5ActionBubble"), _firstPoint(firstPoint) {}
    void launch(Point droplet, Point finish);

private:
    Point _firstPoint;
};

/// The flash under a neighbour of a changed piece.
class RedLightingParticle : public Particle {
public:
    RedLightingParticle() : Particle("Red5Lighting") {}
    void launch(Point point, OnComplete onFaded);
};

} // namespace game
