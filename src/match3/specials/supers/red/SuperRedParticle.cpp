#include "match3/specials/supers/red/SuperRedParticle.h"

#include "assets/TesselAssets.h"
#include "engine/tween/Scheduler.h"
#include "match3/specials/supers/red/RedExplosionAnimation.h"

namespace game {

namespace {

constexpr double DELAY_ADD_STAR = 0.1;

} // namespace

SuperRedParticle::SuperRedParticle(Point start, Point finish, OnComplete onLanded, OnComplete onEnded)
    : _startPoint(start), _finishPoint(finish), _onLanded(std::move(onLanded)), _onEnded(std::move(onEnded)) {}

bool SuperRedParticle::hasArt() {
    return TesselAssets::instance().getAtlas(TesselAtlas::ANIM_SUPER_BOTTLE_MATCH45) != nullptr;
}

void SuperRedParticle::made() {
    Sprite::made();
    on(ADDED_TO_STAGE, this, &SuperRedParticle::launch);
}

void SuperRedParticle::launch() {
    off(ADDED_TO_STAGE, this, &SuperRedParticle::launch);
    if (!hasArt()) {
        _onLanded();
        _onEnded();
        return;
    }
    add(_droplet = make<RedDropletParticle>());
    add(_bubbles = make<RedBubbleParticle>(_startPoint));
    add(_stars = make<RedStarParticle>(_startPoint));
    _droplet->launch(
        _startPoint, _finishPoint, [this] { _bubbles->launch(_droplet->imagePositon(), _finishPoint); },
        [this] { land(); });
    addStar();
    repeatCall(
        DELAY_ADD_STAR, [this] { addStar(); }, 0, _droplet);
}

void SuperRedParticle::addStar() {
    _stars->launch(_droplet->imagePositon(), _finishPoint);
}

void SuperRedParticle::land() {
    _onLanded();
    discard(_droplet);
    const auto burst = make<RedExplosionAnimation>(_onEnded);
    burst->setPosition(_finishPoint);
    addAt(burst, 0);
}

} // namespace game
