#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <array>

namespace eng {
class TextField;
}

namespace game {

class PuzzleCenterAnimation;
class PuzzlePetalAnimation;

/// The layer of a puzzle that turns: petals, their numbers and the centre piece, all around the origin. Places count
/// clockwise from 0, the right one of the two at the top.
class PuzzleWheel : public Sprite {
public:
    static constexpr int PLACES = 8;
    static constexpr double STEP_ANGLE = 2 * PI / PLACES;

    struct Petal {
        int color = 0;
        int count = 0; ///< pieces that it still waits for; at 0 there is no petal
    };
    using Petals = std::array<Petal, PLACES>;

    explicit PuzzleWheel(const Petals& petals);
    ~PuzzleWheel() override;
    void made() override;

    /// The numbers stay upright.
    void setRotation(double radians) override;
    /// A petal was fed: all light up, and stars burst from its number. At 0 it goes.
    void showCount(int place, int count);
    void hideCenter();

private:
    void addNumber(int place);

    const Petals _atStart;
    // All are children; the first two are none for a complete petal.
    std::array<Ref<PuzzlePetalAnimation>, PLACES> _petals;
    std::array<Ref<TextField>, PLACES> _numbers;
    Ref<PuzzleCenterAnimation> _center;
};

} // namespace game
