#include "ui/effects/BlinkingObjectEffect.h"

#include "engine/display/ColorMatrix.h"
#include "engine/tween/Scheduler.h"

namespace game {

/// The filter of a flash carries the one that it stands in for, so a later flash finds the target's own.
class BlinkingObjectEffect::Flash : public ColorMatrix {
public:
    explicit Flash(Filter* replaced) {
        const auto* earlier = dynamic_cast<Flash*>(replaced);
        original = earlier ? earlier->original.get() : replaced;
    }

    Ref<Filter> original;
};

BlinkingObjectEffect::BlinkingObjectEffect(DisplayObject* target, OnComplete callback, double riseTime, double fallTime,
                                           double peak)
    : _target(target), _callback(std::move(callback)), _riseTime(riseTime), _fallTime(fallTime), _peak(peak) {}

void BlinkingObjectEffect::made() {
    _flash = make<Flash>(_target->filter());
    _target->setFilter(_flash);

    const auto get = [this] { return _brightness; };
    const auto set = [this](double brightness) { setBrightness(brightness); };
    const Ref<Tween> fall = tween(this, _fallTime, "easeOutElastic");
    fall->to(get, set, 0)->onDone([this] { finish(); });
    tween(this, _riseTime)->to(get, set, _peak)->next(fall);
}

void BlinkingObjectEffect::setBrightness(double brightness) {
    _brightness = brightness;
    _flash->reset();
    _flash->brightness(std::max(0.0, brightness)); // the elastic fall swings below 0, where a flash would be black
}

void BlinkingObjectEffect::finish() {
    if (_target && _target->filter() == _flash)
        _target->setFilter(_flash->original);
    _flash->dispose();
    _target.reset();
    std::exchange(_callback, {})();
}

} // namespace game
