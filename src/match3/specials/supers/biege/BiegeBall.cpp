#include "match3/specials/supers/biege/BiegeBall.h"

#include "engine/base/Random.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/Flourish.h"
#include "match3/specials/supers/biege/BiegeBallReel.h"

#include <cmath>

namespace game {

namespace {

constexpr double REEL_WIDTH = 0.5;
constexpr double STRETCH_SHARE = 0.85; ///< of the way, at half time
constexpr double STARS_INTERVAL = 0.05, STARS_SPREAD = 1.8;

} // namespace

BiegeBall::BiegeBall(Point from, Point to, OnArrived onArrived, double seconds)
    : _from(from), _to(to), _onArrived(std::move(onArrived)), _seconds(seconds) {}

void BiegeBall::made() {
    Sprite::made();
    _reel = make<BiegeBallReel>();
    _reel->centerPivot();
    _reel->setScaleX(REEL_WIDTH);
    const auto turned = make<Sprite>();
    turned->setRotation(std::atan2(_from.y - _to.y, _from.x - _to.x) + PI / 2);
    turned->add(_reel);
    add(turned);
    setPosition(_from);
    on(ADDED_TO_STAGE, this, &BiegeBall::fly);
}

void BiegeBall::fly() {
    off(ADDED_TO_STAGE, this, &BiegeBall::fly);
    if (height() > 0) {
        const double stretch = STRETCH_SHARE * (_to - _from).length() / height();
        tween(_reel, _seconds / 2)->to("scaleY", stretch)->repeat(2)->reverse()->owner(this);
    }
    const auto dropStars = [this] {
        if (Flourish* stars = Flourish::show("Stardust", position()))
            stars->setRotation((effectRandom() - 0.5) * STARS_SPREAD);
    };
    repeatCall(STARS_INTERVAL, dropStars, 0, this);
    const auto arrive = [this] { std::exchange(_onArrived, {})(this); };
    tween(this, _seconds)->to("x", _to.x)->to("y", _to.y)->onDone(arrive)->owner(this);
}

} // namespace game
