#include "maps/first/scenery/WitchAnimation.h"

#include "assets/TesselAtlas.h"
#include "engine/animation/FrameClip.h"
#include "engine/base/Random.h"
#include "engine/display/Blur.h"
#include "engine/display/Image.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "maps/first/MapScene.h"

#include <algorithm>

namespace game {
namespace {

constexpr int ENDLESS = -1;
constexpr double SCALE_WITCH_STAND = 0.85;
constexpr double SCALE_WITCH_FLYING = 0.9;
constexpr double SHADOW_DROP = 60;
constexpr double SHADOW_BLUR = 3;

constexpr double TAKE_OFF_SECONDS = 0.5;
constexpr double LANDING_SECONDS = 0.2;
constexpr double FLOWN_SHARE = 0.9; ///< of the way; the landing covers the rest
constexpr double SPEED = 250;       ///< pixels a second
constexpr double LONGEST_FLIGHT_SECONDS = 1.5;

constexpr double SHORTEST_PAUSE_MS = 1000;
constexpr double LONGEST_PAUSE_MS = 4000;

/// A curve that bulges upwards, away from its chord.
struct Arc {
    Arc(Point from, Point to) : start(from), end(to), length(toInt32((to - from).length())) {
        const bool risesToTheRight = (end.x - start.x) * (end.y - start.y) < 0;
        const double bulge = length / 2.0;
        control = cut(cut((start + end) * 0.5) + Point{risesToTheRight ? -bulge : bulge, -bulge});
    }
    Point at(double t) const { return start * ((1 - t) * (1 - t)) + control * (2 * (1 - t) * t) + end * (t * t); }

    Point start;
    Point end;
    int length;
    Point control;
};

} // namespace

WitchAnimation::WitchAnimation(const MapScene& scene)
    : SequenseAnimation(TesselAtlas::ATLAS_FLY_WAVE, STATE_WAVE_STAND), _scene(scene),
      _flyPoints(scene.points.perches()) {
    _repeat = ENDLESS;
    setName("witch");
    setTouchable(false);
}

WitchAnimation::~WitchAnimation() = default;

void WitchAnimation::made() {
    construct();
    if (Ref<Texture> picture = _scene.assets->getTexture("WitchShadow")) {
        const auto image = make<Image>(std::move(picture));
        const auto blur = make<Blur>(SHADOW_BLUR, SHADOW_BLUR);
        blur->cache();
        image->setFilter(blur);
        _shadow->add(image);
    }
    _shadowWidth = _shadow->width();
    _shadow->setName("witchShadow");
    _shadow->setTouchable(false);
    _scene.cloudsLayer->addAt(_shadow, 0);
}

void WitchAnimation::dispose() {
    endLeg();
    _shadow->dispose();
    SequenseAnimation::dispose();
}

void WitchAnimation::setVisible(bool visible) {
    SequenseAnimation::setVisible(visible);
    _shadow->setVisible(visible);
}

// Her pictures

Atlas* WitchAnimation::getAtlas(const std::string& name) {
    return _scene.assets->getTextureAtlas(name);
}

void WitchAnimation::addToStageHandler() {
    SequenseAnimation::addToStageHandler();
    centerClip(SCALE_WITCH_STAND);
}

void WitchAnimation::switchState(const char* state) {
    cancel(_idleTimer);
    _texturePrefix = state;
    switchAtlas(_texturePrefix == STATE_FLY ? TesselAtlas::ATLAS_WITCH : TesselAtlas::ATLAS_FLY_WAVE);
    if (_clip)
        centerClip(SCALE_WITCH_STAND);
}

void WitchAnimation::onCompeteHandler() {
    if (state() == STATE_STANDING)
        return switchState(STATE_WAVE_STAND);
    if (state() != STATE_WAVE_STAND)
        return;
    stop();
    const double pause = SHORTEST_PAUSE_MS + effectRandom() * (LONGEST_PAUSE_MS - SHORTEST_PAUSE_MS);
    _idleTimer = after(
        pause, [this] { play(); }, this);
}

// Her way

Point WitchAnimation::perchNear(Point point) const {
    return std::ranges::min(_flyPoints, {}, [point](Point perch) { return (perch - point).length(); });
}

void WitchAnimation::sitNear(Point point) {
    if (_flyPoints.empty())
        return;
    setPosition(perchNear(point));
    keepShadowBelow();
    _shadow->setY(y() + SHADOW_DROP);
}

void WitchAnimation::flyTo(Point point) {
    if (!_clip || _flyPoints.empty() || perchNear(point) == _target)
        return;
    const Point previous = std::exchange(_target, perchNear(point));
    _direction = previous.x < _target.x ? 1 : -1;
    setScaleX(std::abs(scaleX()) * _direction);
    takeOff();
}

void WitchAnimation::takeOff() {
    _scene.witchLayer->add(this);
    isRevertAnim = true;
    switchState(STATE_STANDING);
    beginLeg(TAKE_OFF_SECONDS, &WitchAnimation::fly);
    _motion->to("scaleX", SCALE_WITCH_FLYING * _direction)->to("scaleY", SCALE_WITCH_FLYING);
    _shadowMotion->to("scaleX", 0.6)->to("scaleY", 0.6)->to("alpha", 0.3);
}

void WitchAnimation::fly() {
    switchState(STATE_FLY);
    const Arc arc(position(), position() + (_target - position()) * FLOWN_SHARE);
    if (arc.length == 0)
        return land();
    beginLeg(std::min(arc.length / SPEED, LONGEST_FLIGHT_SECONDS), &WitchAnimation::land);
    _motion->to([] { return 0.0; }, [this, arc](double t) { setPosition(arc.at(t)); }, 1);
    _motion->onUpdate([this] { keepShadowBelow(); });
    _shadowMotion->to("y", arc.end.y + SHADOW_DROP);
}

void WitchAnimation::land() {
    switchState(STATE_STANDING);
    beginLeg(LANDING_SECONDS, &WitchAnimation::rest);
    _motion->to("x", _target.x)->to("y", _target.y);
    _motion->to("scaleX", SCALE_WITCH_STAND * _direction)->to("scaleY", SCALE_WITCH_STAND);
    _motion->onUpdate([this] { keepShadowBelow(); });
    _shadowMotion->to("y", _target.y + SHADOW_DROP)->to("scaleX", 1)->to("scaleY", 1)->to("alpha", 1);
}

void WitchAnimation::rest() {
    _shadowMotion->finish();
    endLeg();
    sitNear(_target);
    _scene.cloudsLayer->add(this);
}

void WitchAnimation::beginLeg(double seconds, void (WitchAnimation::*next)()) {
    endLeg();
    _shadowMotion = tween(_shadow, seconds);
    _motion = tween(this, seconds);
    _motion->onDone([this, next] { (this->*next)(); });
}

void WitchAnimation::endLeg() {
    for (Ref<Tween>* running : {&_motion, &_shadowMotion})
        discard(*running);
}

void WitchAnimation::keepShadowBelow() {
    _shadow->setX(x() - _shadowWidth / 2 + 6 * _direction);
}

} // namespace game
