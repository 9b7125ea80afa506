#include "ui/effects/AttractionAnimation.h"

#include "engine/base/Random.h"
#include "engine/display/Snapshot.h"
#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"
#include "ui/effects/SafeBlendMode.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

constexpr double BLINK_SECONDS = 1;
constexpr double BLINK_ALPHA = 0.5;
constexpr int MAX_BLINKS = 3;
constexpr double BURST_GROWTH = 20; ///< pixels
constexpr double BURST_ALPHA = 0.4;
constexpr double BURST_RISE_SECONDS = 0.5;
constexpr double BURST_FALL_SECONDS = 1.5;

int pixelsFor(double length) {
    return std::clamp(toInt32(std::ceil(length)), 1, Bitmap::MAX_SIDE);
}

} // namespace

void AttractionAnimation::play() {
    if (!_control || _copy)
        return;
    if (!_control->onStage())
        return _control->on(ADDED_TO_STAGE, this, &AttractionAnimation::play);

    copyPicture();
    setTouchable(false);
    Sprite* layer = _control->parent();
    layer->addAt(this, layer->indexOf(_control) + 1);
    followControl();
    on(FRAME, this, &AttractionAnimation::followControl);
    _control->on(REMOVED_FROM_STAGE, this, &AttractionAnimation::stop);
    blink();
}

void AttractionAnimation::stop() {
    _copy.reset();
    dispose();
}

void AttractionAnimation::copyPicture() {
    const Rect area = _control->boundsIn(_control);
    _copy =
        make<Image>(make<Texture>(snapshot(_control, pixelsFor(area.width), pixelsFor(area.height), area.x, area.y)));
    _copy->centerPivot();
    _copy->setPosition(area.x + _copy->pivotX(), area.y + _copy->pivotY());
    _copy->setBlend(SafeBlendMode::ADD);
    add(_copy);
}

void AttractionAnimation::followControl() {
    setVisible(_control && _control->visible() && _control->alpha() == 1);
    if (visible())
        setMatrix(_control->matrix());
}

void AttractionAnimation::blink() {
    const int blinks = 1 + toInt32(effectRandom() * MAX_BLINKS);
    _copy->setScale(1);
    _copy->setAlpha(0);
    const Ref<Tween> blinking = tween(_copy, BLINK_SECONDS);
    blinking->to("alpha", BLINK_ALPHA)->repeat(2 * blinks)->reverse()->onDone([this] { burst(); })->owner(this);
}

void AttractionAnimation::burst() {
    tween(_copy, BURST_RISE_SECONDS + BURST_FALL_SECONDS, "easeOut")
        ->to("width", _copy->width() + BURST_GROWTH)
        ->to("height", _copy->height() + BURST_GROWTH)
        ->owner(this);
    const Ref<Tween> fall = tween(_copy, BURST_FALL_SECONDS);
    fall->to("alpha", 0)->onDone([this] { blink(); })->owner(this);
    tween(_copy, BURST_RISE_SECONDS)->to("alpha", BURST_ALPHA)->next(fall)->owner(this);
}

} // namespace game
