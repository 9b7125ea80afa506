#pragma once

#include "engine/graphics/Bitmap.h"
#include "engine/render/detail/DrawList.h"

namespace eng {

class Batcher;
class Renderer;

/// The pattern beside the stage, in a window of another shape. It is laid out once for each size.
class Wallpaper {
public:
    /// A picture that repeats, in stage units. Until there is one, all is black.
    void setPattern(Bitmap pattern) { _pattern = std::move(pattern); }
    /// Into the window, all around the stage's place, which counts from the lowest row.
    void draw(Renderer& renderer, Batcher& batcher, const Rect& place, Point windowSize);

private:
    void layOut(Renderer& renderer, const Rect& window, double scale);

    Bitmap _pattern{512, 512, 0xFF000000};
    DrawList _list;
    std::pair<Rect, double> _shape; ///< the window and the stage's scale that the list is for
};

} // namespace eng
