/*
 * Flies a picture to a landing point in steps that tweens and timers chain together. The first
 * arrival on the stage runs build, which makes the pictures and starts two things side by side:
 * the popping scale and the flight. The end of the flight runs land, which calls back and starts
 * the bounce, and the end of the bounce disposes of the whole.
 */
#include "match3/animations/CollectFlight.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/ParticleTrail.h"

namespace game {

namespace {

constexpr int POP_STEPS = 2;
constexpr int BOUNCE_STEPS = 3;

constexpr double SHORTEST_SHARE = 0.3;
constexpr double SECONDS_PER_PIXEL = 0.7 / 1000;
constexpr double SPIN = 4 * PI;
constexpr double FIRST_GHOST_ALPHA = 0.3;

} // namespace

CollectFlight::CollectFlight(Recipe recipe, Point landingPoint, OnComplete onComplete)
    : _recipe(std::move(recipe)), _landingPoint(landingPoint), _onComplete(std::move(onComplete)) {}

CollectFlight::~CollectFlight() = default;

void CollectFlight::made() {
    // The member is virtual, so this runs a subclass's build.
    on(ADDED_TO_STAGE, this, &CollectFlight::build);
}

void CollectFlight::build() {
    // A second arrival on the stage would otherwise double the pictures and convert the landing
    // point again.
    off(ADDED_TO_STAGE, this, &CollectFlight::build);
    if (!createPictures()) {
        if (_onComplete)
            Log::w(_recipe.noArtWarning);
        return endWithoutArt();
    }
    _landingPoint = toLocal(_landingPoint);
    _target->setPosition(_recipe.start);
    _target->setScale(_recipe.startScale ? *_recipe.startScale : takeScale());
    stepScale(POP_STEPS, false);
    fly();
}

bool CollectFlight::createPictures() {
    const TesselAssets& assets = TesselAssets::instance();
    const Atlas* atlas = assets.getAtlas(_recipe.atlas);
    // The atlas is needed even for a target from another pack, since the smoke is taken from it.
    if (atlas)
        _texture = _recipe.targetInAtlas ? atlas->get(_recipe.target) : assets.getTexture(_recipe.target);
    if (!_texture)
        return false;
    if (!_recipe.smoke.empty())
        add(_smoke = ParticleList::smoke(atlas->get(_recipe.smoke)));
    _target = addPicture();
    return true;
}

void CollectFlight::endWithoutArt() {
    call(
        MISSING_ART_MS / 1000, [this] { end(); }, this);
}

void CollectFlight::end() {
    // Must precede dispose, which drops the callback uncalled.
    std::exchange(_onComplete, {})();
    dispose();
}

Ref<Image> CollectFlight::addPicture() {
    auto picture = make<Image>(_texture);
    picture->centerPivot();
    add(picture);
    return picture;
}

// After a very short flight popping and bouncing overlap, and take their scales in turns.
double CollectFlight::takeScale() {
    return _scalesTaken < _recipe.scales.size() ? _recipe.scales[_scalesTaken++] : 1;
}

void CollectFlight::stepScale(int steps, bool disposeAfter) {
    const auto next = [this, steps, disposeAfter] {
        if (steps > 1)
            stepScale(steps - 1, disposeAfter);
        else if (disposeAfter)
            dispose();
    };
    // The scale is taken as the step begins. By default build takes 0.2, popping 1.5 and 1, and
    // bouncing 2, 0.9 and 1; with a startScale, popping begins with 0.2 instead.
    tween(_target, TARGET_SCALE_DELAY)->to("scale", takeScale())->onDone(next)->owner(this);
}

void CollectFlight::fly() {
    const double distance = (_landingPoint - _recipe.start).length();
    // With a moveDelay of 0.8, a way of 400 pixels takes 0.24 + 0.28 = 0.52 seconds. Ghosts need
    // the whole 0.8 for any distance.
    const double seconds = _recipe.moveDelay * SHORTEST_SHARE + distance * SECONDS_PER_PIXEL;
    if (_smoke)
        _smoke->follow(_target);
    moveToGoal(_target, seconds, "easeIn")->onDone([this] { land(); });
    if (_recipe.ghosts > 0)
        repeatCall(
            _recipe.ghostDelay, [this] { addGhost(); }, _recipe.ghosts, this);
}

Tween* CollectFlight::moveToGoal(Image* picture, double seconds, std::string_view curve) {
    return tween(picture, seconds, curve)
        ->to("x", _landingPoint.x)
        ->to("y", _landingPoint.y)
        ->to("rotation", _recipe.spins ? SPIN : 0)
        ->owner(this);
}

void CollectFlight::addGhost() {
    Image* ghost = addPicture();
    // The first ghost gets 0.3, the second 0.15, the third 0.1.
    ghost->setAlpha(FIRST_GHOST_ALPHA / ++_ghosts);
    ghost->setRotation(_target->rotation());
    moveToGoal(ghost, _recipe.moveDelay, "linear")->onDone([ghost] { ghost->dispose(); });
}

void CollectFlight::land() {
    // SPIN is two whole turns, so this reset shows no jump.
    _target->setRotation(0);
    stepScale(BOUNCE_STEPS, true);
    std::exchange(_onComplete, {})();
    if (_smoke)
        _smoke->dispose();
}

void CollectFlight::dispose() {
    // A flight that is disposed of before it lands never calls back.
    _onComplete.reset();
    Sprite::dispose();
}

} // namespace game
