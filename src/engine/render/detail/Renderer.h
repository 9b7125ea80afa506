#pragma once

#include "engine/render/Screen.h"
#include "engine/render/detail/Batcher.h"
#include "engine/render/detail/Damage.h"
#include "engine/render/detail/Effects.h"
#include "engine/render/detail/Uploads.h"
#include "engine/render/detail/Wallpaper.h"

#include <deque>

namespace eng {

class Stage;

/// Draws through the OpenGL ES context that is current. A frame is first recorded, the stage and the overlay each as a
/// draw list, and then handed to the driver; so it can be shown again, on any target, while the engine is stopped.
class Renderer {
public:
    Renderer();
    ~Renderer();

    /// Records a frame of `size` pixels, and tells whether it may look different from the last one. Without the stage
    /// that part of it stays.
    bool record(Stage& stage, bool withStage, Point size);
    DrawStats stats() const;

    // Showing it.
    /// `place` counts from the window's lowest row; all around it is the wallpaper.
    void drawToWindow(const Rect& place, Point windowSize);
    /// Only what has changed since the last time is drawn again.
    GpuTexture& drawToMemory(Point size);
    void finish();
    Wallpaper& wallpaper() { return _wallpaper; }

    Bitmap snapshot(DisplayObject& object, const Matrix& toPixels, int width, int height);

    // For the painter.
    /// Hands waiting pixels to the driver. None when the surface has no pixels.
    const std::shared_ptr<GpuTexture>& textureOf(Surface& surface);
    Surface& white() { return *_white; }
    Effects& effects() { return _effects; }
    Uploads& uploads() { return _uploads; }
    /// An empty list for a picture that lies `depth` filters or masks deep.
    DrawList& scratchList(size_t depth);

private:
    /// A list with the pixels that it was recorded for.
    struct Recording {
        DrawList list;
        DrawList before; ///< that of the last frame, without its textures
        Rect area;
    };

    void record(Recording& recording, DisplayObject& top, const Stage& stage, Point size);
    void drawFrame(const Viewport& viewport);
    void drawPart(const Rect& part);

    std::shared_ptr<GpuContext> _context;
    Batcher _batcher;
    Effects _effects;
    Uploads _uploads;
    std::shared_ptr<Surface> _white;
    Recording _stage;
    Recording _overlay;
    Wallpaper _wallpaper;
    std::deque<DrawList> _scratch;

    Damage _newDamage; ///< by the last frame
    // The frame as it was last drawn into memory.
    std::shared_ptr<Surface> _picture;
    Damage _damage; ///< since then
};

} // namespace eng
