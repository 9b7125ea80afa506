#pragma once

#include "widgets/dialog/KitDialog.h"

#include <optional>

namespace eng {
class Tween;
}

namespace game {

class MagicRays;

/// What the two wheels share: eight sectors that turn under a pointer, and the rays behind them. Sectors count from 0.
class WheelDialog : public KitDialog {
public:
    static constexpr int MAX_FORTUNE_ITEMS = 8;
    static constexpr double ROTATE_TWEEN_SECONDS = 6;

    struct Mechanics {
        double pointerDegrees; ///< the wheel's rotation when its first sector is under the pointer
        int fullTurns;         ///< of a spin, beyond the way to its sector
    };

    /// `layout` is the node of the wheels' pack, without its orientation.
    WheelDialog(std::string_view layout, Mechanics mechanics);

    // The rays reach far beyond the screen, and do not count.
    double width() const override { return _size ? _size->x : KitDialog::width(); }
    double height() const override { return _size ? _size->y : KitDialog::height(); }

    void onShowComplete() override;

protected:
    void onDispose() override;

    Sprite& wheel() { return sprite("WheelOfFortune"); }
    Sprite& sectorNode(int sector);
    /// Scaled, and askew by a degree about its middle, so that it is drawn smooth also when the wheel stands.
    static void tiltIcon(DisplayObject& icon, double scale);

    // Turning.
    /// Holds the back key until it stops.
    void spinTo(int sector, Action onStopped);
    void restAt(int sector);
    /// Where it is, and without its callback.
    void stopSpin();
    /// While it is held, the back key does nothing. The end of the dialog lets go of it.
    void holdBackKey(bool hold);

private:
    double rotationFor(int sector) const;

    Mechanics _mechanics;
    Ref<Tween> _spin;
    Ref<MagicRays> _rays;
    std::optional<Point> _size; ///< from before the rays came
    bool _holdsBackKey = false;
};

} // namespace game
