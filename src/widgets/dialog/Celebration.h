#pragma once

namespace eng {
class Sprite;
}

namespace game {

class TesselBaseDialog;

/// For a dialog with good news that has just slid in: rays shine behind it until it leaves. What its group holds comes
/// to life, too: a picture called "...Rays" turns, and one called "...Confetti" sways, with bursts of the map's stars.
void celebrate(TesselBaseDialog& dialog, eng::Sprite& group);

} // namespace game
