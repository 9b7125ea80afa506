#pragma once

#include "engine/display/DisplayObject.h"
#include "ui/animation/IAnimation.h"

namespace game {

/// The pop with which a new element or chain appears. It starts when it is made and lives by itself.
class AddFruitAnimation : public Object {
public:
    /// With `settleOnly` it goes straight to scale 1, without the swelling.
    explicit AddFruitAnimation(DisplayObject* target, bool settleOnly = false, OnComplete onComplete = {});
    static Ref<AddFruitAnimation> to(DisplayObject* target, OnComplete onComplete = {});
    /// Ends it at any time, and gives the target back the scale that it had.
    void dispose() override;

private:
    void made() override;
    void settle();

    Weak<DisplayObject> _target;
    Point _originalScale;
    bool _settleOnly;
    OnComplete _onComplete;
};

} // namespace game
