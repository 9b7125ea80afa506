#pragma once

#include "engine/display/DisplayObject.h"
#include "engine/graphics/Texture.h"

#include <vector>

namespace eng {

class Image;

/// Many copies of images that go out in one draw. It takes no touches.
class QuadBatch : public DisplayObject {
public:
    void dispose() override;

    /// Copies the image as it stands: transform, alpha, tint and blend mode.
    void add(const Image* image);
    int count() const { return static_cast<int>(_copies.size()); }
    /// Empties the batch and keeps its memory for the next filling.
    void clear() { _copies.clear(); }
    /// Empties it and frees the memory; it can be filled again.
    void release() { _copies = std::vector<Copy>(); }

    bool hits(Point) override { return false; }

protected:
    Rect contentBounds(const Matrix& toSpace) const override;
    void render(Painter& painter) override;

private:
    struct Copy {
        Ref<Texture> texture;
        Matrix placement;
        Argb color;
        Blend blend;
        Smoothing smoothing;
    };

    std::vector<Copy> _copies;
};

} // namespace eng
