#include "match3/specials/supers/SwapSuperSuperAnimation.h"

#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/BoardArt.h"
#include "match3/animations/Flourish.h"
#include "match3/board/FruitField.h"
#include "match3/play/LevelState.h"
#include "match3/specials/supers/SuperEffects.h"
#include "ui/effects/ScreenShaker.h"

namespace game {

namespace {

constexpr double MERGED_SCALE = 1.5, SWALLOWED_SCALE = 0.5, PEAK_SCALE = 2;
constexpr double LIGHT_FLASH_SCALE = 1.5, LIGHT_PEAK_SCALE = 3;
constexpr double FLASH_TIME = 0.1, CALM_TIME = 0.3, SWELL_TIME = 0.2;
constexpr double GATHER_DELAY = 0.1; ///< it lasts until the supers have swollen
constexpr double WAVE_STEP_MS = 33, FIRST_PUSH_TIME = 0.2, SECOND_PUSH_TIME = 0.3;
constexpr double MERGE_SHAKE = 10, WAVE_SHAKE = 5;

struct Epicenter {
    Point onStage;
    Point onBoard;
};

void shake(double power) {
    ScreenShaker::getInstance().shake(levelState<Epicenter>().onStage, power);
}

/// Through the cells that are hit now, towards those of `next`.
void showWave(const WaveRing& next) {
    constexpr double WAVE_RADIUS = 500;
    const Point middle = levelState<Epicenter>().onBoard;
    if (Flourish* wave = next.empty() ? nullptr : Flourish::show("Wave", middle)) {
        const Point cell{(next.front().pos.x + 0.5) * CELL_WIDTH, (next.front().pos.y + 0.5) * CELL_WIDTH};
        wave->setScale(((cell - middle).length() - HALF_CELL) / WAVE_RADIUS);
    }
}

void pushRing(const FruitField& field, const WaveRing& ring, double seconds) {
    for (const WavePoint& point : ring)
        if (Fruit* fruit = field.getFruitAt(Slot(point.pos)))
            SuperEffects::push(*fruit, point.direction, SwapSuperSuperAnimation::WAVE_SHIFT, seconds);
}

} // namespace

SwapSuperSuperAnimation::SwapSuperSuperAnimation(Fruit* first, Fruit* second, FruitField* field)
    : _first(first), _second(second), _field(field) {
    levelState<Epicenter>().onStage = field->toGlobal(first->position());
    levelState<Epicenter>().onBoard = (first->center() + second->center()) * 0.5;
}

/// The steps follow each other by calls of their own, so it ends whatever happens to the supers and their tweens.
void SwapSuperSuperAnimation::play(OnComplete onComplete) {
    _onComplete = std::move(onComplete);
    approach(*_second, *_first, SWALLOWED_SCALE);
    approach(*_first, *_second, MERGED_SCALE);
    call(
        DURATION, [this] { meet(); }, this);
}

void SwapSuperSuperAnimation::approach(Fruit& super, const Fruit& other, double scale) {
    const Point edge = (super.position() + other.position()) * 0.5;
    if (Sprite* layer = super.parent())
        layer->add(&super);
    tween(&super, DURATION)->to("x", edge.x)->to("y", edge.y)->to("fruitScale", scale)->owner(&super);
}

void SwapSuperSuperAnimation::meet() {
    _first->setFruitScale(PEAK_SCALE);
    tween(_first, FLASH_TIME)->to("fruitScale", MERGED_SCALE)->owner(_first);
    if (Sprite* glow = _first->animation())
        tween(glow, DURATION)->to("rotation", PI / 2)->to("alpha", 0)->owner(glow);
    showLight();
    Flourish::show("Shock", levelState<Epicenter>().onBoard);
    Flourish::showIn(GATHER_DELAY, "Gather", levelState<Epicenter>().onBoard);
    call(
        FLASH_TIME + CALM_TIME, [this] { swell(); }, this);

    _wavePoints = waveRings(_first->slot(), _second->slot());
    spreadWave(0);
    shake(MERGE_SHAKE);
}

void SwapSuperSuperAnimation::showLight() {
    const Ref<Image> light = findImage("SuperSuperYellow");
    if (!light)
        return;
    light->centerPivot();
    light->setPosition(HALF_CELL, HALF_CELL);
    light->setBlend(Blend::Add);
    _first->addAt(light, 0);
    Tween* calm = tween(light, CALM_TIME)->to("scale", 1)->owner(light);
    tween(light, FLASH_TIME)->to("scale", LIGHT_FLASH_SCALE)->next(calm)->owner(light);
    _light = light.get();
}

void SwapSuperSuperAnimation::spreadWave(size_t ring) {
    if (ring >= _wavePoints.size())
        return;
    pushRing(*_field, _wavePoints[ring], FIRST_PUSH_TIME);
    after(
        WAVE_STEP_MS, [this, ring] { spreadWave(ring + 1); }, this);
}

void SwapSuperSuperAnimation::swell() {
    tween(_first, SWELL_TIME)->to("fruitScale", PEAK_SCALE)->owner(_first);
    if (Object* light = _light)
        tween(light, SWELL_TIME)->to("scale", LIGHT_PEAK_SCALE)->owner(light);
    Flourish::showIn(SWELL_TIME, "Shock", levelState<Epicenter>().onBoard);
    after(SWELL_TIME * 1000, std::exchange(_onComplete, {}), this);
    shake(MERGE_SHAKE);
}

void SwapSuperSuperAnimation::playWave(const WaveRing& ring) {
    pushRing(*FruitField::current(), ring, SECOND_PUSH_TIME);
    showWave(ring);
    shake(WAVE_SHAKE);
}

} // namespace game
