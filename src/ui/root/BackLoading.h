#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <functional>
#include <string_view>

namespace game {

/// The two covers of a wait: the spinner above everything, and a blurred still of the screen that is being left.
class BackLoading {
public:
    static constexpr const char* LOG_CH = "[BackLoading]";

    // The spinner. There is at most one, whoever asked for it.
    /// With a `backAlpha` above 0 a black sheet under it takes all touches.
    static void addSpinner(double rollDuration = 1.5, double backAlpha = 1, std::string_view reason = {});
    /// Refused while the root is locked: unlock that first.
    static void removeSpinner();
    /// Whether it is shown.
    static bool checkBackLoading(); ///< nothing here calls it

    // The backdrop.
    /// Names what is photographed when makeScreenshot() is given nothing; it may answer none.
    static void setDefaultSource(std::function<DisplayObject*()> source);
    /// Prepares it; addToStage() shows it.
    static void makeScreenshot(DisplayObject* source = nullptr, bool blur = true);
    static void addToStage();
    /// Removes it, then calls back. Without a backdrop there is no call.
    static void fadeBack(const std::function<void()>& callback = {});
    /// Where it is shown; the screen switcher puts this between the map and the game.
    static Sprite& backContainer();

    /// Lays both out for the size of the screen.
    static void onResize();
};

} // namespace game
