#pragma once

#include "engine/display/Sprite.h"
#include "ui/animation/IAnimation.h"

namespace game {

/// The shot of a gun: recoil, muzzle fire, smoke and a bullet that flies out along the barrel. Put it on the gun's
/// middle. It lasts equally long with art and without, then calls back and goes.
class GunFireAnimation : public Sprite {
public:
    static constexpr const char* BULLET_NAME = "GunBullet";
    static constexpr const char* SMOKE_NAME = "GunSmoke";
    static constexpr const char* FIRE_NAME = "GunFire";
    static constexpr double ANIMATION_TIME = 0.7;

    /// `body` is what recoils; it rests at (0, 0). `rotation` is the barrel's, clockwise from up.
    GunFireAnimation(Ref<Sprite> body, double rotation, OnComplete onComplete);
    void dispose() override;

    void play();
    /// Ends recoil, fire and smoke. The bullet flies on, and the end comes in its time.
    void stop();

private:
    void recoil();
    void fireBullet();
    void showFire();
    void showSmoke();
    Ref<DisplayObject> addPicture(const char* name, double rotation, Point position);

    Ref<Sprite> _body;
    double _barrelRotation;
    OnComplete _onComplete;
    Ref<DisplayObject> _fire, _smoke;
};

} // namespace game
