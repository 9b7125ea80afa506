#include "match3/turn/FieldWinAnimation.h"

#include "core/log/Log.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "ui/effects/SafeBlendMode.h"

#include <algorithm>

namespace game {

namespace {

constexpr double DELAY_BEETWEEN = 0.1;
constexpr double STEP_TIME = 0.15;
constexpr double FALL_TIME = 5 * STEP_TIME;
constexpr double MAX_SCALE = 1.2;

} // namespace

Ref<FieldWinAnimation> FieldWinAnimation::play(std::function<void()> callback) {
    if (!FruitField::current()) {
        Log::w("FieldWinAnimation. No field");
        return nullptr;
    }
    const auto wave = make<FieldWinAnimation>();
    FruitField::current()->animationBackLayer()->add(wave);
    wave->start(std::move(callback));
    return wave;
}

void FieldWinAnimation::start(std::function<void()> callback) {
    for (const Slot slot : ALL_SLOTS)
        addLight(slot);

    Tween* fall = nullptr;
    for (int layer = 0; layer < FIELD_MAX_SIZE; ++layer) {
        const auto show = [this, layer](double value) { showLayer(layer, value); };
        fall = tween(nullptr, FALL_TIME, "easeOut")->to([] { return 1.0; }, show, 0)->owner(this);
        tween(nullptr, STEP_TIME)
            ->to([] { return 0.0; }, show, 1)
            ->delay(layer * DELAY_BEETWEEN)
            ->next(fall)
            ->owner(this);
    }
    fall->onDone([this, callback = std::move(callback)] {
        if (callback)
            callback();
        dispose();
    });
}

void FieldWinAnimation::addLight(Slot slot) {
    const Fruit* fruit = FruitField::current()->getFruitAt(slot);
    if (!fruit || !fruit->isFruit() || fruit->gradation() != 0)
        return;
    const Ref<Sprite> light = Fruit::getFullIcon(fruit->fruitType());
    light->setBlend(SafeBlendMode::ADD);
    light->setAlpha(0);
    light->centerPivot();
    light->setPosition(slot.center());
    add(light);
    _lights.set(slot, light);
}

void FieldWinAnimation::showLayer(int layer, double value) {
    for (const Slot slot : ALL_SLOTS) {
        if (std::max(slot.x(), slot.y()) != layer)
            continue;
        if (Fruit* fruit = FruitField::current()->getFruitAt(slot))
            fruit->setFruitScale(1 + (MAX_SCALE - 1) * value);
        if (DisplayObject* light = _lights[slot])
            light->setAlpha(value);
    }
}

} // namespace game
