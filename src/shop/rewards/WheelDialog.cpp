/*
 * Turns a wheel of eight sectors until the chosen one lies under the pointer, and puts rays behind
 * it once the dialog is shown. A spin is one tween of the wheel's rotation. While it runs, a flag
 * in the shared screen state holds the back key, and the end of the tween releases it before the
 * caller's callback runs.
 */
#include "shop/rewards/WheelDialog.h"

#include "engine/tween/Scheduler.h"
#include "state/ScreenState.h"
#include "ui/effects/MagicRays.h"

namespace game {
namespace {

constexpr double DEGREE = PI / 180;
constexpr double SECTOR_DEGREES = 360.0 / WheelDialog::MAX_FORTUNE_ITEMS;
constexpr double RAYS_SCALE = 1.3; ///< or the wheel would cover them

} // namespace

WheelDialog::WheelDialog(std::string_view layout, Mechanics mechanics)
    : KitDialog({.pack = DialogPacks::WHEELS, .node = oriented(layout)}), _mechanics(mechanics) {}

void WheelDialog::onShowComplete() {
    KitDialog::onShowComplete();
    // Measured before the rays are added, since from here on width() and height() answer with this
    // value.
    _size = Point{width(), height()};
    const Rect area = boundsIn(this);
    _rays = make<MagicRays>();
    _rays->setPosition(area.x + area.width / 2, area.y + area.height / 2);
    addAt(_rays, 0);
    _rays->setScale(RAYS_SCALE);
    _rays->show();
}

void WheelDialog::onDispose() {
    stopSpin();
    holdBackKey(false);
    _rays = nullptr;
}

Sprite& WheelDialog::sectorNode(int sector) {
    return sprite(concat("WheelOfFortune.WheelItem", sector + 1));
}

void WheelDialog::tiltIcon(DisplayObject& icon, double scale) {
    icon.setTouchable(false);
    icon.centerPivot();
    icon.setScale(scale);
    icon.setRotation(DEGREE);
}

// Turning

double WheelDialog::rotationFor(int sector) const {
    // With sectors of 45 degrees, sector 2 and a pointer at 0 give 360 - 90 = 270 degrees.
    return (360 - SECTOR_DEGREES * sector + _mechanics.pointerDegrees) * DEGREE;
}

void WheelDialog::spinTo(int sector, Action onStopped) {
    stopSpin();
    holdBackKey(true);
    _spin = tween(&wheel(), ROTATE_TWEEN_SECONDS, "easeOut");
    _spin->to("rotation", rotationFor(sector) + _mechanics.fullTurns * 2 * PI)->owner(this);
    _spin->onDone([this, onStopped = std::move(onStopped)] {
        holdBackKey(false);
        onStopped();
    });
}

void WheelDialog::restAt(int sector) {
    wheel().setRotation(rotationFor(sector));
}

void WheelDialog::stopSpin() {
    if (const Ref<Tween> spin = std::exchange(_spin, nullptr))
        spin->stop();
}

void WheelDialog::holdBackKey(bool hold) {
    // Writes the shared flag just on a change, so a dialog that holds nothing leaves it alone at
    // its end.
    if (std::exchange(_holdsBackKey, hold) != hold)
        screenState().turnWheel = hold;
}

} // namespace game
