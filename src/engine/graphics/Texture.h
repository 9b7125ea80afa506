#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Object.h"
#include "engine/graphics/Bitmap.h"

#include <functional>
#include <memory>

namespace eng {

class Surface;

/// A picture that can be drawn: a whole texture image, or a view of a part of one. The image belongs to the texture
/// that was made from the bitmap; disposing a view never touches it.
/// What shows a disposed texture keeps its size and shows nothing.
class Texture : public Object {
public:
    /// The bitmap may be freed at once.
    explicit Texture(const Bitmap& bitmap);
    /// A view; see region().
    Texture(const Texture& whole, const Rect& part, const Rect& frame);
    /// A plain colour of any size; see makeTexture().
    Texture(double width, double height, Argb argb);
    /// Compressed formats are not offered: always throws.
    [[noreturn]] static Ref<Texture> fromCompressed(std::span<const std::uint8_t> bytes);
    void dispose() override;

    /// The natural size, with the empty borders that an atlas has cut off.
    double width() const { return _width; }
    double height() const { return _height; }

    // Views.
    Ref<Texture> region(const Rect& part) const;
    /// One that measures frame.width × frame.height and shows `part` at (frame.x, frame.y).
    Ref<Texture> region(const Rect& part, const Rect& frame) const;

    // New pixels, seen by every view and every image. The natural size stays.
    void upload(const Bitmap& bitmap);
    /// Rewrites only the part of the texture image that `bitmap` covers when put at (x, y).
    void uploadPart(const Bitmap& bitmap, int x, int y);
    /// `restore` is called after the graphics context was lost, and uploads the pixels again.
    void onRestore(std::function<void()> restore, Object* owner = nullptr);

    // For the renderer.
    Surface& surface() const { return *_surface; }
    /// The part of the texture image that is shown, and where it lies within width() × height().
    const Rect& source() const { return _source; }
    const Rect& shown() const { return _shown; }

private:
    std::shared_ptr<Surface> _surface;
    Rect _source;
    Rect _shown;
    double _width;
    double _height;
    bool _isView = false;
};

/// Makes a texture of a picture file without holding the loop: a worker decodes it, and its pixels reach the graphics
/// driver over several frames. `done` gets none for a file that is no picture, in a later turn. (The pixels of any
/// other texture are handed over in the frame that first draws them, which a large one makes late.)
void loadTexture(Bytes picture, std::function<void(Ref<Texture>)> done, Object* owner = nullptr);

/// A texture of one colour. With alpha 0 it shows nothing, and its images still take touches.
Ref<Texture> makeTexture(double width, double height, Argb argb);

} // namespace eng
