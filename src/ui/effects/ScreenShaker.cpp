#include "ui/effects/ScreenShaker.h"

#include "engine/base/RunState.h"
#include "engine/time/Engine.h"
#include "engine/tween/Scheduler.h"
#include "ui/RunningLevel.h"
#include "ui/effects/PivotPoint.h"

namespace game {
namespace {

constexpr double SWELL_SECONDS = 0.1;
constexpr double SETTLE_SECONDS = 0.3;
/// Cells overlap a little meanwhile, or seams would show between them.
constexpr double SHAKEN_CELL_SCALE = 1.01;

void scaleCells(double scale) {
    if (RunningLevel* level = RunningLevel::current())
        level->scaleCells(scale);
}

} // namespace

ScreenShaker& ScreenShaker::getInstance() {
    return runState<ScreenShaker>();
}

void ScreenShaker::shake(Point point, double power) {
    DisplayObject* screen = engine().root();
    if (!screen)
        return;
    restoreScreen(screen);
    PivotPoint::setToPoint(screen, point);

    const Ref<Tween> settle = tween(screen, SETTLE_SECONDS, "easeOutBounce");
    settle->to("scale", 1)->onDone([this] { finish(); })->owner(this);
    tween(screen, SWELL_SECONDS)->to("scale", _initialScale * (1 + power / 100))->next(settle);
    scaleCells(SHAKEN_CELL_SCALE);
}

void ScreenShaker::restoreScreen(DisplayObject* screen) {
    if (_screen != screen) {
        _screen = screen;
        _initialPivot = {screen->pivotX(), screen->pivotY()};
        _initialScale = screen->scaleX();
    }
    scheduler().removeTweens(screen);
    screen->setScale(_initialScale);
    PivotPoint::setToPoint(screen, _initialPivot);
}

void ScreenShaker::finish() {
    scaleCells(1);
    emit(COMPLETE);
}

} // namespace game
