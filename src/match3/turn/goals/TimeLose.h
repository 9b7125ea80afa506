#pragma once

#include "match3/play/LoseCondition.h"

namespace game {

class PlayedLevel;
class TimerFPS;

/// A limit of seconds. Its clock counts frames, and starts with the player's first swap.
class TimeLose : public LoseCondition {
public:
    explicit TimeLose(int seconds) : _timeSec(seconds), _timeLeft(seconds) {}
    void destroy() override;

    int start() const override { return _timeSec; }
    int left() const override { return _timeLeft; }
    /// Never above the level's total. The running second begins anew.
    void setLeft(int left) override;
    void draw() override;

    void startTime() override;
    void stopTime() override;
    void setHeld(bool held) override;
    void addSeconds(int seconds) override;

private:
    void onTimer();
    void pauseTimer();
    void updateTimer();
    static void onTimeUp(PlayedLevel& game);

    int _timeSec;
    int _timeLeft;
    Ref<TimerFPS> _timer; ///< none until the clock first starts
    bool _isStopTimer = false;
    bool _held = false;
};

} // namespace game
