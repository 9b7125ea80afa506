#pragma once

#include "engine/base/Geometry.h"

#include <memory>

namespace eng {

class Bitmap;
class Renderer;
class Window;

/// What the last frame cost.
struct DrawStats {
    int quads = 0;
    int batches = 0; ///< runs of quads with one texture image, blend mode and clip
};

/// The back end of a run as the loop sees it: a window, a picture in memory, or nothing at all. On the null back end
/// neither the window system nor the graphics driver is ever started.
class Screen {
public:
    Screen();
    ~Screen();

    /// Opens the window, if the run has one. Throws when there is no display or no graphics driver.
    void open();
    /// Ends a frame. While the engine is stopped the last picture of the stage stays, under the present overlay.
    void draw(bool engineRunning);
    /// Returns when all that was drawn has been rasterised: for measuring.
    void finish();
    Bitmap capture();
    DrawStats stats() const;

    // Real time.
    bool hasWindow() const { return _window != nullptr; }
    /// Sleeps until the time is up, the window has news or wake() is called, and hands the news to input() and app().
    void wait(double ms);
    /// May be called from any thread, for as long as the screen lives.
    void wake();

    // The window's side of the stage and the application.
    void showHandCursor(bool hand);
    void keepAwake(bool awake);

    // Playing a lost graphics context: first all textures become empty, then each is asked to restore itself.
    void loseContext();
    void restoreContext();

    /// None on the null back end.
    Renderer* renderer();

private:
    std::unique_ptr<Window> _window;
    std::unique_ptr<Renderer> _renderer;
};

Screen& screen();

} // namespace eng
