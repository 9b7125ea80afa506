#pragma once

#include "engine/display/DisplayObject.h"
#include "ui/animation/IAnimation.h"

namespace game {

/// One flash of a display object's brightness. It starts when it is made and lives by itself. A second flash on the
/// same object takes over from the first, whose callback still comes at its time.
class BlinkingObjectEffect : public Object {
public:
    /// Times in seconds; a peak of 1 is white.
    explicit BlinkingObjectEffect(DisplayObject* target, OnComplete callback = {}, double riseTime = 0.1,
                                  double fallTime = 1, double peak = 1);

private:
    class Flash;

    void made() override;
    void setBrightness(double brightness);
    void finish();

    Weak<DisplayObject> _target;
    OnComplete _callback;
    Ref<Flash> _flash;
    double _riseTime;
    double _fallTime;
    double _peak;
    double _brightness = 0;
};

} // namespace game
