#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace eng {
class TextField;
}

namespace game {

/// The skin of a beehive, whole or damaged, with the turns to its next bee written in its mouth. Its origin lies
/// between the hive's two cells. Every movement leads back to the plain idle, but for the crash that ends it.
class BeehiveAnimation : public ArmatureAnimation {
public:
    explicit BeehiveAnimation(int period);
    ~BeehiveAnimation() override;

    // Movements.
    void play() override { playIdle(); }
    void playIdle();
    /// The two fidgets take turns, from hive to hive.
    void playRandomIdle();
    void playKnockState() { playMovement(Movement::Idle2); }
    void playOpenState() { playMovement(Movement::Open); }
    /// With no `lives` left the skin removes itself at the end, and then calls back.
    void playCrashState(int lives, OnComplete onComplete = {});
    /// The name of the movement that plays.
    const std::string& state() const { return _state; }

    // What it shows.
    void setLife(int lives);
    int period() const { return _period; }
    void setPeriod(int period);
    /// Its mouth, in its own coordinates; (0, 0) without art.
    Point getPointAddBee() const;

protected:
    void made() override;
    void onAnimationComplete() override;

private:
    enum class Movement { Idle1, Idle2, Idle3, Knock, Open, Crash };

    void playMovement(Movement movement);
    void addCounter();
    void showPeriod();

    Ref<TextField> _counter; ///< none without art
    OnComplete _onCrashed;
    Movement _movement = Movement::Idle1;
    int _lives = 0;
    int _period;
    bool _randomIdle = false;
};

} // namespace game
