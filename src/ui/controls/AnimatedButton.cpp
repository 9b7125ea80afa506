#include "ui/controls/AnimatedButton.h"

#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "ui/controls/ButtonFace.h"
#include "ui/hint/HintContainer.h"

namespace game {

namespace {

constexpr double PULSE_SCALE = 1.1;
constexpr double PULSE_SECONDS = 0.2; ///< each way
constexpr double REST_SECONDS = 2.5;

} // namespace

AnimatedButton::AnimatedButton(DisplayObject* container, ClickCallback callback)
    : BaseButton(container, std::move(callback)) {}

AnimatedButton::~AnimatedButton() = default;

void AnimatedButton::initialize() {
    _face = ButtonFace::gather(*getParent());
    _hintContainer = make<HintContainer>();
    getParent()->add(_hintContainer);
    _hintContainer->add(_face);
    listenForTouches(_hintContainer->boundsIn(_hintContainer));
    restartLater();
    startAnimation();
}

void AnimatedButton::destroy() {
    BaseButton::destroy();
    stopAnimation();
    cancel(_restart);
    _face->dispose();
    offAll();
    forgetContainer();
}

void AnimatedButton::changeStates(State state) {
    if (state == DISABLED_STATE)
        return;
    _face->show(state);
    if (state != DOWN_STATE)
        restartLater();
    if (state == DOWN_STATE || state == HOVER_IN_STATE)
        stopAnimation();
}

void AnimatedButton::updateHintData(std::string text, double width, double size, double scale) {
    _hintContainer->updateHintData(std::move(text), width, size, scale);
}

// The pulses

void AnimatedButton::buttonAnimation(bool start) {
    if (start)
        startAnimation();
}

void AnimatedButton::startAnimation() {
    if (!ended())
        pulseTo(PULSE_SCALE, PULSE_SECONDS, &AnimatedButton::shrink);
}

void AnimatedButton::shrink() {
    _pulsesOfPair = (_pulsesOfPair + 1) % 2;
    pulseTo(1, PULSE_SECONDS, _pulsesOfPair == 0 ? &AnimatedButton::rest : &AnimatedButton::startAnimation);
}

void AnimatedButton::rest() {
    pulseTo(1, REST_SECONDS, &AnimatedButton::startAnimation);
}

void AnimatedButton::pulseTo(double scale, double seconds, void (AnimatedButton::*next)()) {
    stopAnimation();
    _pulse = tween(_face, seconds, "easeInOut");
    _pulse->to("scale", scale)->onDone([this, next] { (this->*next)(); })->owner(this);
}

void AnimatedButton::stopAnimation() {
    if (_pulse)
        std::exchange(_pulse, nullptr)->stop();
}

void AnimatedButton::restartLater() {
    cancel(_restart);
    _restart = after(
        ANIM_BTN_INTERVAL_ANIM, [this] { startAnimation(); }, this);
}

} // namespace game
