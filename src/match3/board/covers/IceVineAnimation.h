#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The vine in the ice of one cell, centred on its origin. It stirs now and then and grows up once. It never removes
/// itself.
class IceVineAnimation : public ArmatureAnimation {
public:
    static constexpr int SHAPES = 16;

    /// The shape, from 1, says to which sides it reaches out.
    explicit IceVineAnimation(int shape = 2);
    /// "one" to "sixteen", as the art of vines and ice spells its shapes.
    static std::string shapeWord(int shape);

    void play() override { playIdle(); }
    /// Does nothing once it grows.
    void playIdle();
    bool isIdle() const;
    void playGrowUp(OnComplete onComplete);

protected:
    void addToStageHandler() override;
};

} // namespace game
