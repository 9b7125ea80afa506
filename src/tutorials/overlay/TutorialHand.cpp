/*
 * Plays a looping tap or drag from one progress value between 0 and 1. The sprite itself carries
 * the position and the mirroring, while the inner _finger carries lift and transparency, so the
 * two never disturb each other. The picture is set once; show can be called again at any time and
 * replaces the running motion.
 */
#include "tutorials/overlay/TutorialHand.h"

#include "core/screen/DimensionManager.h"
#include "engine/tween/Scheduler.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

constexpr Point FINGERTIP{44, 30};
constexpr double PICTURE_SIZE = 200;
constexpr double TAP_TIME = 1;
constexpr double DRAG_TIME = 1.6;
constexpr double LIFTED = 0.18; ///< how much larger it is in the air

/// 0 before `begin`, 1 after `end`, and smooth between them.
double ramp(double share, double begin, double end) {
    return (1 - std::cos(PI * std::clamp((share - begin) / (end - begin), 0.0, 1.0))) / 2;
}

} // namespace

TutorialHand::TutorialHand() = default;

TutorialHand::~TutorialHand() = default;

void TutorialHand::setPicture(Ref<DisplayObject> picture) {
    picture->setScale(PICTURE_SIZE / picture->width());
    // Read after scaling, so that FINGERTIP is measured in the 200-wide picture. The shift puts
    // that point at the origin of _finger, and scaling then leaves the fingertip in place.
    const Rect area = picture->bounds();
    picture->setPosition(picture->position() - Point{area.x, area.y} - FINGERTIP);
    _finger->add(std::move(picture));
    add(_finger);
}

void TutorialHand::show(Point from, Point to) {
    hide();
    setVisible(true);
    // It comes from below and from the right, unless the screen ends there.
    const double size = std::abs(scaleX());
    // How far the picture extends from the fingertip: 156 by 170 at full size, 78 by 85 at half.
    // An axis is mirrored when this would pass the screen's edge. The size is taken without its
    // sign, as an earlier show may have left it mirrored.
    const Point reach = (Point{PICTURE_SIZE, PICTURE_SIZE} - FINGERTIP) * size;
    setScaleX(std::max(from.x, to.x) + reach.x > DimensionManager::W() ? -size : size);
    setScaleY(std::max(from.y, to.y) + reach.y > DimensionManager::H() ? -size : size);

    // Sets the first pose at once, so that the hand is not seen where the last gesture left it.
    pose(0, from, to);
    _motion = tween(this, from == to ? TAP_TIME : DRAG_TIME);
    _motion->to([] { return 0.0; }, [=, this](double share) { pose(share, from, to); }, 1)->repeat(0)->owner(this);
}

void TutorialHand::hide() {
    discard(_motion);
    setVisible(false);
}

void TutorialHand::pose(double share, Point from, Point to) {
    const bool drags = from != to;
    // In a drag the finger is down from 0.25 to 0.7, which encloses the travel from 0.28 to 0.66.
    // It fades out only from 0.82, so the jump back to the start is unseen.
    const double pressed =
        drags ? ramp(share, 0.05, 0.25) - ramp(share, 0.7, 0.9) : ramp(share, 0.1, 0.45) - ramp(share, 0.55, 1);
    _finger->setScale(1 + LIFTED * (1 - pressed));
    _finger->setAlpha(drags ? ramp(share, 0, 0.12) - ramp(share, 0.82, 0.97) : 1);
    setPosition(from + (to - from) * ramp(share, 0.28, 0.66));
}

} // namespace game
