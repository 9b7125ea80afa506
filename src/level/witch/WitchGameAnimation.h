#pragma once

#include "ui/animation/SequenseAnimation.h"

#include <functional>

namespace game {

class Booster;

/// The assistant witch on her broom. Idle, she bobs and waves twice a minute; in her spell she offers a booster.
class WitchGameAnimation : public SequenseAnimation {
public:
    enum State { WITCH_STATE_IDLE, WITCH_STATE_SPELL };
    static constexpr double DURATION_IDLE_MOVE = 1;
    static constexpr double WAVE_PAUSE_MS = 30'000;

    /// `onAimed`: the player has taken the offer, and aims it.
    explicit WitchGameAnimation(State state, Booster* offer = nullptr, std::function<void()> onAimed = {});
    State state() const { return _state; }
    /// Stands still at that frame.
    void jumpAndStop(int frame) override;

private:
    void addToStageHandler() override;
    void onCompeteHandler() override;
    void addVortex();
    void addBubble();

    State _state;
    Booster* _offer; ///< the catalog keeps it
    std::function<void()> _onAimed;
};

} // namespace game
