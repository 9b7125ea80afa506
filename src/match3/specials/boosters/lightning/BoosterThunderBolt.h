#pragma once

#include "engine/display/Sprite.h"
#include "ui/animation/IAnimation.h"

namespace game {

/// A bolt of the lightning. It grows from its origin piece by piece, and is gone when it has arrived.
class BoosterThunderBolt : public Sprite {
public:
    /// `way` leads from the origin to the struck point.
    BoosterThunderBolt(Point way, OnComplete onArrived);

    void play() { showPiece(0); }

private:
    void showPiece(int index);
    void arrive();

    int _length;
    OnComplete _onArrived;
};

} // namespace game
