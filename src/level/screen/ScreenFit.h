#pragma once

#include "core/Prelude.h"
#include "engine/base/Geometry.h"

#include <string>

namespace game {

class FruitField;
class GUIView;
class LevelParams;

/// Where the board may lie, and how large its cells are.
struct BoardArea {
    /// The cells that are in use sit in the middle.
    void place(FruitField& field) const;

    Rect area;
    double scale = 0; ///< the same on boss levels as on others
};

/// Fits the layout of the level screen to the real screen.
namespace ScreenFit {

/// The name of the picture behind a level, and of the pack that holds it.
std::string backgroundOf(const LevelParams& level);
/// Has that background cover the screen.
void showBackground(GUIView& screen, const std::string& name);
/// In portrait, stretches the panels across the screen. Gives the room that they leave.
BoardArea fitPanels(GUIView& screen, bool boss);

} // namespace ScreenFit
} // namespace game
