#include "match3/cascade/match/NumberAnimation.h"

#include "engine/tween/Scheduler.h"

namespace game {

namespace {

constexpr double SMALL_SCALE = 0.75;
constexpr double START_SCALE = 0.1;
constexpr double OVERTURN = 25 * PI / 180;
constexpr double RISE = 30;
constexpr double LAST_RISE = 5;

// Seconds.
constexpr double SPIN_IN = 0.29;
constexpr double TURN_BACK = 0.17;
constexpr double RISING = 0.38;
constexpr double FADING = 0.21;

} // namespace

NumberAnimation::NumberAnimation(int score, std::string_view colorName)
    : _score(score), _number(make<MatchNumber>(score, colorName)) {}

void NumberAnimation::made() {
    setTouchable(false);
    setScale(_score < CRIT_SCORE ? SMALL_SCALE : 1);
    _number->setPivot(_number->width() / 2, _number->height() / 2);
    _number->setRotation(-PI);
    _number->setScale(START_SCALE);
    _number->setAlpha(0);
    add(_number);
}

void NumberAnimation::play() {
    const auto step = [this](double seconds) { return tween(_number, seconds)->owner(this); };
    Tween* spin = step(SPIN_IN)->to("rotation", OVERTURN)->to("scale", 1)->to("alpha", 1);
    Tween* turnBack = step(TURN_BACK)->to("rotation", 0);
    Tween* rise = step(RISING)->to("y", -RISE);
    Tween* fade = step(FADING)->to("y", -RISE - LAST_RISE)->to("alpha", 0)->onDone([this] { dispose(); });
    spin->next(turnBack);
    turnBack->next(rise);
    rise->next(fade);
}

} // namespace game
