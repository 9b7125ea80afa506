#include "match3/elements/guns/GunFireAnimation.h"

#include "assets/TesselAssets.h"
#include "engine/tween/Scheduler.h"
#include "rules/FruitConstants.h"

#include <cmath>

namespace game {

namespace {

// Pixels; "up" is along the barrel.
constexpr double RECOIL = 5;
constexpr double BULLET_RANGE = 1500;
constexpr double MUZZLE_Y = 10 - HALF_CELL;
constexpr double SMOKE_RISE = 10;

} // namespace

GunFireAnimation::GunFireAnimation(Ref<Sprite> body, double rotation, OnComplete onComplete)
    : _body(std::move(body)), _barrelRotation(rotation), _onComplete(std::move(onComplete)) {}

void GunFireAnimation::play() {
    setTouchable(false);
    setRotation(_barrelRotation);
    recoil();
    fireBullet();
    showFire();
    showSmoke();
    const auto end = [this] {
        _onComplete();
        dispose();
    };
    call(ANIMATION_TIME, end, this);
}

void GunFireAnimation::recoil() {
    _body->setPosition(-RECOIL * std::sin(_barrelRotation), RECOIL * std::cos(_barrelRotation));
    tween(_body, ANIMATION_TIME)->to("x", 0)->to("y", 0)->owner(this);
}

void GunFireAnimation::fireBullet() {
    const Ref<DisplayObject> bullet = addPicture(BULLET_NAME, -PI / 2, {-CELL_WIDTH / 4.0, 0});
    tween(bullet, ANIMATION_TIME)->to("y", -BULLET_RANGE)->owner(this);
}

void GunFireAnimation::showFire() {
    _fire = addPicture(FIRE_NAME, PI, {0.32 * CELL_WIDTH, MUZZLE_Y});
    _fire->setScaleY(1.21);
    tween(_fire, ANIMATION_TIME / 2)->to("scaleY", 0.86)->to("alpha", 0)->owner(this);
}

void GunFireAnimation::showSmoke() {
    _smoke = addPicture(SMOKE_NAME, PI, {0, MUZZLE_Y});
    _smoke->centerPivot();
    _smoke->setScaleX(2.28);
    _smoke->setScaleY(1.3);
    tween(_smoke, ANIMATION_TIME)->to("scaleY", 2.62)->to("alpha", 0)->to("y", MUZZLE_Y - SMOKE_RISE)->owner(this);
}

Ref<DisplayObject> GunFireAnimation::addPicture(const char* name, double rotation, Point position) {
    const Ref<DisplayObject> picture = TesselAssets::instance().getImage(name);
    picture->setRotation(rotation);
    picture->setPosition(position);
    add(picture);
    return picture;
}

void GunFireAnimation::stop() {
    if (disposed())
        return;
    scheduler().removeTweens(_body);
    _body->setPosition(0, 0);
    for (DisplayObject* picture : {_fire.get(), _smoke.get()})
        if (picture)
            picture->setVisible(false);
}

void GunFireAnimation::dispose() {
    stop();
    Sprite::dispose();
}

} // namespace game
