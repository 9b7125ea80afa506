#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"
#include "engine/base/Geometry.h"

#include <string_view>

namespace game {

/// The screen's size, its orientation and the quality of the art, for everything that lays itself out. Until `init()`
/// it tells of a 760 × 650 screen with low-resolution art.
class DimensionManager {
public:
    static constexpr double CONSTRUCTOR_ART_SCALE_HD = 1;
    static constexpr double CONSTRUCTOR_ART_SCALE_MOBILE_SD = 0.5;
    static constexpr double CONSTRUCTOR_ART_SCALE = 0.6; ///< of a map's level button with low-resolution art
    static constexpr double SCALE_FOR_IPHONE = 0.5;
    static constexpr int SOC_W = 760; ///< the frame in which tutorials give their coordinates
    static constexpr int SOC_H = 650;
    static constexpr int MOB_GUI_WIDTH = 2048;
    static constexpr int MOB_GUI_HEIGHT = 1536;
    static constexpr const char* RESIZE = "DimensionManager.resize";
    static constexpr const char* PORTRAIT = "DimensionManager.PORTRAIT";
    static constexpr const char* LANDSCAPE = "DimensionManager.LANDSCAPE";

    /// Chooses the quality of the art for the whole run and follows the stage from now on.
    static void init();

    // The screen, in pixels.
    static int W();
    static int H();
    static Point screenCenter();
    static std::string_view orientation(); ///< nothing here calls it
    /// A square screen counts as portrait.
    static bool isPortrait();
    static bool fullScreen();

    // The size that the interface lays itself out in. The application sets it after each RESIZE.
    static int W_S();
    static int H_S();
    static void setW_S(int width);
    static void setH_S(int height);
    static double guiScale();
    static Rect guiRect();
    static void setGuiScale(double scale);
    static void setGuiRect(const Rect& rect);

    // The art.
    static bool HD();
    /// 2 with high-resolution art, else 1.
    static int scaleFactor();

    // Hearing of changes: `addEventListener(RESIZE, this, &Map::onResize)`, with the arguments of Dispatcher::on.
    static Dispatcher& dispatcher();
    template <class... A>
    static auto addEventListener(A&&... arguments) {
        return dispatcher().on(std::forward<A>(arguments)...);
    }
    template <class... A>
    static void removeEventListener(A&&... arguments) {
        dispatcher().off(std::forward<A>(arguments)...);
    }
    static bool dispatchEvent(Event& event) { return dispatcher().dispatch(event); } ///< nothing here calls it

    // Turning with the device. The game is portrait only, so nothing ever switches it on; the calls mark in the log
    // when a turn would be harmless.
    static void startDeviceOrientationChecker();
    static void enableRotation();
    static void disableRotation();
    /// A dialog begins, and ends, its construction.
    static void disableRotationStack();
    static void enableRotationStack();
    static int stackWaitConstructComplete(); ///< nothing here calls it

    // Marks for timing the layout by hand.
    static void initTime() {} ///< nothing here calls it
    static void time(std::string_view /*label*/) {}
};

} // namespace game
