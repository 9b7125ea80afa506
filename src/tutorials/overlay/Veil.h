#pragma once

#include "core/Prelude.h"
#include "engine/display/Image.h"

#include <vector>

namespace game {

/// Darkens the screen, but for holes. Holes that touch become one, and every corner is round.
class Veil : public Image {
public:
    static constexpr Color COLOR = 0x22154A;
    static constexpr double DARKNESS = 0.75;

    /// For the screen as large as it is now; the holes are in its pixels.
    void draw(const std::vector<Rect>& holes);
    void dispose() override;
};

} // namespace game
