#pragma once

#include "engine/base/Matrix.h"

#include <functional>
#include <memory>

namespace eng {

class Bitmap;
class DisplayObject;
class DrawList;
class EventPump;
class Renderer;
class Sprite;
class Surface;
class TextureRoom;
class Window;

/// What the last frame of the stage and the overlay cost.
struct DrawStats {
    int quads = 0;
    int batches = 0;      ///< runs of quads with one texture image, blend mode and clip
    bool changed = false; ///< since the frame before it; a window is not drawn again without a change
};

/// The back end of a run: a window, a picture in memory, or nothing at all. On the null back end neither the window
/// system nor the graphics driver is ever started. Offscreen, each frame is put together, and turned into pixels only
/// when somebody asks for them.
class Screen {
public:
    Screen();
    ~Screen();

    /// Plugs into the loop's frame and opens the window, if the run has one. Throws when there is no display or no
    /// graphics driver.
    void open(double stageWidth, double stageHeight);

    // For measuring.
    /// Puts the frame together, as the loop does at the end of each.
    void drawFrame();
    /// Hands the last frame to the graphics driver, to be drawn into memory.
    void flush();
    /// Returns when the driver has drawn all that it was given.
    void finish();
    DrawStats stats() const;

    // Behind Stage::capture(), snapshot() and Sprite::flatten().
    Bitmap capture();
    Bitmap snapshot(DisplayObject& object, const Matrix& toPixels, int width, int height, bool opaque);
    void flatten(Sprite& sprite, DrawList& into);

    // Behind loadTexture().
    bool wantsRoomForTextures() const;
    /// Hands its pixels to the graphics driver: over the next frames in a window, and at once in simulated time.
    void upload(Surface& surface, TextureRoom room, std::function<void()> done);

private:
    /// None on the null back end; made at first use.
    Renderer* renderer();
    /// How many pixels the stage is drawn on.
    Point pixelSize() const;
    /// Pixels for each unit of the stage.
    double pixelRatio() const;
    bool record();
    void renewFlats();
    bool uploadsOverFrames() const;

    std::unique_ptr<Window> _window;
    std::unique_ptr<Renderer> _renderer;
    std::unique_ptr<EventPump> _events;
    double _pixelRatio = 0;         ///< in the last frame
    int _staleFlats = 0;            ///< frames in which they are still to be flattened again
    bool _changed = false;          ///< by the last frame
    bool _changedInCapture = false; ///< since then, and still to be shown
};

Screen& screen();

} // namespace eng
