#pragma once

#include "engine/base/Callback.h"
#include "engine/graphics/Bitmap.h"

#include <array>
#include <memory>

namespace eng {

class GpuTexture;

/// Places in a texture image are kept in 16 bits, as so many steps to a pixel.
inline constexpr int TEXEL_STEPS = 8;
/// Left, top, right and bottom, in those steps.
using Texels = std::array<std::uint16_t, 4>;
Texels toTexels(const Rect& pixels);

/// A texture image, shared by a texture and its views. Its pixels wait in memory until they are uploaded or drawn; then
/// they move to the graphics driver.
class Surface : public std::enable_shared_from_this<Surface> {
public:
    Surface(int width, int height) : _width(width), _height(height) {}
    /// One that takes part when a lost graphics context is played.
    static std::shared_ptr<Surface> of(const Bitmap& pixels);

    /// The size that places in it refer to; later pixels of another size are stretched to it.
    int width() const { return _width; }
    int height() const { return _height; }

    void upload(const Bitmap& pixels);
    void uploadPart(const Bitmap& pixels, int x, int y);
    /// It shows nothing until the next upload.
    void clear();

    /// None when it has no pixels or has never been drawn.
    const std::shared_ptr<GpuTexture>& texture() const { return _texture; }
    const Bitmap& waitingPixels() const { return _waiting; }
    void setTexture(std::shared_ptr<GpuTexture> texture);

    Callback<> restore;

private:
    int _width;
    int _height;
    Bitmap _waiting;
    std::shared_ptr<GpuTexture> _texture;
};

} // namespace eng
