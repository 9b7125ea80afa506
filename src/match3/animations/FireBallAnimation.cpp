/*
 * Lays three pictures over each other and pulses them with parallel tweens when the shot count
 * changes. The bullet's tweens run longest, so the end of its second one ends the shot.
 */
#include "match3/animations/FireBallAnimation.h"

#include "assets/TesselAssets.h"
#include "engine/tween/Scheduler.h"

namespace game {

void FireBallAnimation::made() {
    Sprite::made();
    const auto part = [this](const char* name) {
        const Ref<DisplayObject> picture = TesselAssets::instance().getImage(name);
        picture->centerPivot();
        add(picture);
        return picture;
    };
    _bang = part("shot_bang");
    _glow = part("shot_glow");
    _bullet = part("shot_bullet");
}

void FireBallAnimation::play(int count) {
    // The count is stored even during a shot, so a change that comes then is dropped for good:
    // repeating that count later shows nothing. The second exchange runs only for a new count.
    if (std::exchange(_count, count) == count || std::exchange(_shooting, true))
        return;
    const auto scaleTo = [this](DisplayObject* part, double scale, double seconds) {
        return tween(part, seconds)->to("scale", scale)->owner(this);
    };
    scaleTo(_bang, 1.2, 0.1)->next(scaleTo(_bang, 1, 0.2));

    _glow->setScale(1);
    _glow->setAlpha(1);
    scaleTo(_glow, 3, 0.1)->next(tween(_glow, 0.3)->to("alpha", 0)->owner(this));

    Tween* dip = scaleTo(_bullet, 0.9, 0.2)->repeat(2)->reverse()->onDone([this] { _shooting = false; });
    scaleTo(_bullet, 1.5, 0.2)->delay(0.1)->repeat(2)->reverse()->next(dip);
}

} // namespace game
