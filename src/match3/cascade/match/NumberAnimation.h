#pragma once

#include "match3/cascade/match/MatchNumber.h"

namespace game {

/// What a match adds to the goals: a number that spins in, rises and fades.
class NumberAnimation : public Sprite {
public:
    /// From here on a number is shown at full size.
    static constexpr int CRIT_SCORE = 7;

    explicit NumberAnimation(int score, std::string_view colorName = "");

    /// At the end it removes and disposes itself.
    void play();

private:
    void made() override;

    int _score;
    Ref<MatchNumber> _number;
};

} // namespace game
