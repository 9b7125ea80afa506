#pragma once

#include "match3/specials/supers/red/RedParticles.h"

namespace game {

/// One shot of a red super: a droplet with a trail of stars and bubbles, and its burst. It starts when it reaches the
/// stage, and stays until its owner removes it. Without its art it lands and ends at once.
class SuperRedParticle : public Sprite {
public:
    SuperRedParticle(Point start, Point finish, OnComplete onLanded, OnComplete onEnded);
    static bool hasArt();

protected:
    void made() override;

private:
    void launch();
    void addStar();
    void land();

    Point _startPoint, _finishPoint;
    OnComplete _onLanded, _onEnded;
    Ref<RedDropletParticle> _droplet; ///< none once it has landed
    Ref<RedBubbleParticle> _bubbles;
    Ref<RedStarParticle> _stars;
};

} // namespace game
