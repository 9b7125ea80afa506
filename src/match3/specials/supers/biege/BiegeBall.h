#pragma once

#include "core/Prelude.h"
#include "engine/base/Callback.h"
#include "engine/display/Sprite.h"

namespace game {

/// A ball of beige fire that flies in a straight line once it is on the stage, and stretches on its way. Whoever hears
/// of its arrival removes it.
class BiegeBall : public Sprite {
public:
    using OnArrived = Callback<BiegeBall*>;

    /// Points are those of the layer that will hold it.
    BiegeBall(Point from, Point to, OnArrived onArrived, double seconds = 0.5);

protected:
    void made() override;

private:
    void fly();

    Point _from, _to;
    OnArrived _onArrived;
    double _seconds;
    Ref<Sprite> _reel;
};

} // namespace game
