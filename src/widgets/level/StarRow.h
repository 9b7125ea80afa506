#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <array>

namespace game {

/// The three stars of a start or win dialog: the children "StarActivePopup1" to 3 and "StarInactivePopup1" to 3 of a
/// group. A missing one is passed over; all movement ends with the group.
class StarRow {
public:
    static constexpr int STARS = 3;

    StarRow() = default;
    /// Shows the first `earned` of them lit.
    StarRow(Sprite& group, int earned);
    void show(int earned);

    /// Sets all swaying, once.
    void sway();

    // After a win.
    /// All look unlit until reveal().
    void darken() const;
    /// The earned ones light up one after another, each with its sound.
    void reveal() const { light(0); }

private:
    struct Star {
        Weak<DisplayObject> lit;
        Weak<DisplayObject> unlit;
    };

    void light(int index) const;

    std::array<Star, STARS> _stars;
    int _earned = 0;
};

} // namespace game
