/*
 * Makes short-lived effects for the board and puts them at the bottom of the current animation
 * layer. The static methods all go through show, which gives null when the layer or the atlas is
 * missing.
 */
#include "match3/animations/Flourish.h"

#include "assets/TesselAssets.h"
#include "assets/TesselAtlas.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/BoardLayers.h"
#include "match3/play/LevelState.h"

#include <cmath>

namespace game {

namespace {

bool canShow() {
    return BoardLayers::currentAnimationLayer() && TesselAssets::instance().getAtlas(TesselAtlas::FOLDER_MATCH3);
}

} // namespace

Flourish* Flourish::show(const std::string& name, Point at) {
    if (!canShow())
        return nullptr;
    const auto flourish = make<Flourish>(name);
    flourish->setPosition(at);
    BoardLayers::currentAnimationLayer()->addAt(flourish, 0);
    return flourish;
}

void Flourish::showIn(double seconds, const std::string& name, Point at) {
    const auto showNow = [name, at] { show(name, at); };
    // The check is made here and again in show, because the layer may have gone during the delay.
    if (canShow())
        call(seconds, showNow, levelOwner());
}

void Flourish::showBetween(const std::string& name, Point from, Point to) {
    constexpr double DRAWN_LENGTH = 560;
    const Point way = to - from;
    if (Flourish* bolt = show(name, from)) {
        bolt->setRotation(std::atan2(way.y, way.x));
        // Only the length is stretched. A bolt from (0, 0) to (0, 280) is turned by a quarter and
        // gets 280 / 560 = 0.5 of its drawn length.
        bolt->setScaleX(way.length() / DRAWN_LENGTH);
    }
}

Flourish::Flourish(const std::string& name)
    : ArmatureAnimation(TesselAtlas::FOLDER_MATCH3, TesselAtlas::SKELETON_FLOURISHES, name) {
    _repeat = 1;
    setTouchable(false);
}

} // namespace game
