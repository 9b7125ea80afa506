#pragma once

#include "ui/animation/SequenseAnimation.h"

namespace game {

/// The figure of the boss in one of its states. The idle ones play endlessly, the other two once; then the figure is
/// empty, and its holder shows the next one. Its origin is the top-left corner of its picture.
class BossAnimation : public SequenseAnimation {
public:
    // From unhurt to beaten.
    static constexpr const char* IDLE_1_STATE = "1_";
    static constexpr const char* IDLE_2_STATE = "2_";
    static constexpr const char* IDLE_3_STATE = "3_";
    static constexpr const char* IDLE_4_STATE = "4_";
    static constexpr const char* DAMAGE_STATE = "5_";
    static constexpr const char* ATTACK_STATE = "6_";

    /// `onComplete` is called at the end of every pass.
    explicit BossAnimation(const std::string& state = ATTACK_STATE, OnComplete onComplete = {});

    /// The idle state for a health in percent.
    static const char* idleState(int health);
    const std::string& state() const { return _texturePrefix; }
    /// Without frames a single play still ends, after a moment.
    bool hasFrames() const { return _clip != nullptr; }

protected:
    void addToStageHandler() override;
    void onCompeteHandler() override;

private:
    OnComplete _onPass;
};

} // namespace game
