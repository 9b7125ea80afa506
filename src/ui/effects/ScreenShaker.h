#pragma once

#include "core/Prelude.h"
#include "engine/display/DisplayObject.h"

namespace game {

/// Lets the whole screen swell about a point and bounce back, for the blow of a super element.
class ScreenShaker : public Dispatcher {
public:
    static constexpr const char* COMPLETE = "complete";

    static ScreenShaker& getInstance();

    /// `point` is on the stage, `power` the swelling in percent. A shake that still runs is given up. Without a display
    /// root there is nothing to shake.
    void shake(Point point, double power = 10);

private:
    void restoreScreen(DisplayObject* screen);
    void finish();

    Weak<DisplayObject> _screen;
    Point _initialPivot;
    double _initialScale = 1;
};

} // namespace game
