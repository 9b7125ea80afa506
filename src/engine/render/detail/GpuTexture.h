#pragma once

#include "engine/base/Geometry.h"

#include <memory>

namespace eng {

class Bitmap;

/// What the owners of driver objects know of their context. It expires with the context, which takes them all along.
struct GpuContext {
    /// Mesa's rasteriser for machines without a GPU, which wants a few things its own way.
    bool software = false;
    /// Counts how often a texture was made, written or drawn into.
    unsigned changes = 0;
};

/// Pixels that the graphics driver keeps: an uploaded picture, or one to draw into.
class GpuTexture {
public:
    enum class Use { Picture, Target };

    GpuTexture(const std::shared_ptr<GpuContext>& context, int width, int height, Use use = Use::Picture);
    GpuTexture(const GpuTexture&) = delete;
    ~GpuTexture();

    int width() const { return _width; }
    int height() const { return _height; }
    /// Known to have no pixel that lets anything through.
    bool opaque() const { return _opaque; }
    /// Known to have no pixel that shows anything.
    bool blank() const { return _blank; }
    /// Another one whenever its pixels may be others. No two textures ever have the same.
    unsigned version() const { return _version; }

    /// For a new picture, from its first row to its last.
    void writeRows(const Bitmap& picture, int first, int count);
    /// Changes a part.
    void write(const Bitmap& pixels, int x, int y);
    /// Its top row is the first of the bitmap.
    Bitmap read();

    /// To the active texture unit. The reduced copies are made when they are first wanted.
    void bind(bool withReducedCopies = false);
    void bindAsTarget();
    /// Its top row becomes the highest of the place, which counts from the window's lowest row.
    void copyToWindow(const Rect& place) const;

private:
    unsigned format() const;
    void noteChange();

    std::weak_ptr<GpuContext> _context;
    unsigned _name = 0;
    unsigned _framebuffer = 0;
    int _width;
    int _height;
    unsigned _version = 0;
    bool _software;
    bool _opaque;
    bool _blank;
    bool _hasReducedCopies = false;
};

} // namespace eng
