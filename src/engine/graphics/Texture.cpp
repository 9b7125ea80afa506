/*
 * Lets textures and their views share one surface, and keeps for each the part of the image it
 * reads and the place where this shows within its natural size. New pixels go to the surface and
 * thus reach the views as well. Loading decodes on a worker, then makes the texture and hands its
 * pixels to the screen, and reports only when that is done.
 */
#include "engine/graphics/Texture.h"

#include "engine/base/Callback.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/Matrix.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/graphics/detail/Surface.h"
#include "engine/render/Screen.h"
#include "engine/render/detail/Uploads.h"
#include "engine/time/Worker.h"

#include <cmath>

namespace eng {

namespace {

bool isArea(const Rect& rect) {
    if (rect.width >= 0 && rect.height >= 0 && std::isfinite(rect.right() + rect.bottom()))
        return true;
    logWarning("Texture: a size is negative or no number");
    return false;
}

} // namespace

Texture::Texture(const Bitmap& bitmap)
    : _surface(Surface::of(bitmap)), _width(bitmap.width()), _height(bitmap.height()) {
    _source = _shown = {0, 0, _width, _height};
}

// One pixel is stretched over the whole size. A refused size leaves the texture 0 × 0.
Texture::Texture(double width, double height, Argb argb)
    : _surface(Surface::of(Bitmap(1, 1, argb))), _source{0, 0, 1, 1} {
    if (isArea({0, 0, width, height}))
        _shown = {0, 0, width, height};
    _width = _shown.width;
    _height = _shown.height;
}

Texture::Texture(const Texture& whole, const Rect& part, const Rect& frame)
    : _surface(whole._surface), _width(frame.width), _height(frame.height), _isView(true) {
    const Rect seen = cutTo(part, whole._shown);
    // The view keeps the frame's size but shows nothing. Going on only with a visible part also
    // keeps the divisions below from meeting a side of 0.
    if (seen.empty())
        return;
    // Image pixels per unit of size. If 200 pixels show as 100 units, the density is 2, and a part
    // that starts at 10 starts 20 pixels into the source. This way views of views work too.
    const Point density{whole._source.width / whole._shown.width, whole._source.height / whole._shown.height};
    _source = {whole._source.x + (seen.x - whole._shown.x) * density.x,
               whole._source.y + (seen.y - whole._shown.y) * density.y, seen.width * density.x,
               seen.height * density.y};
    // What was cut off moves the rest: with part.x = -5 and frame.x = 0 the visible part begins at
    // 5.
    if (!frame.empty())
        _shown = {frame.x + seen.x - part.x, frame.y + seen.y - part.y, seen.width, seen.height};
}

Ref<Texture> Texture::fromCompressed(std::span<const std::uint8_t>) {
    throw Error("Compressed textures are not supported");
}

void Texture::dispose() {
    if (!_isView) {
        _surface->clear();
        _surface->restore.reset();
    }
    Object::dispose();
}

Ref<Texture> Texture::region(const Rect& part) const {
    return region(part, {0, 0, part.width, part.height});
}

Ref<Texture> Texture::region(const Rect& part, const Rect& frame) const {
    return isArea(part) && isArea(frame) ? make<Texture>(*this, part, frame) : nullptr;
}

void Texture::upload(const Bitmap& bitmap) {
    _surface->upload(bitmap);
}

void Texture::uploadPart(const Bitmap& bitmap, int x, int y) {
    // Subtracting on the right avoids an overflow in x plus width. A bitmap larger than the
    // surface makes that side negative and is refused as well.
    if (x < 0 || y < 0 || x > _surface->width() - bitmap.width() || y > _surface->height() - bitmap.height())
        return logWarning("Texture: the new part does not lie inside");
    if (!bitmap.empty())
        _surface->uploadPart(bitmap, x, y);
}

void Texture::onRestore(std::function<void()> restore, Object* owner) {
    // There is one callback for each surface, so setting it through a view replaces the one set
    // through the whole texture.
    _surface->restore = Callback<>(std::move(restore), owner);
}

void loadTexture(Bytes picture, std::function<void(Ref<Texture>)> done, Object* owner) {
    struct Loaded {
        Bitmap pixels;
        TextureRoom room;
    };
    computeOnWorker(
        Lane::Decode,
        [picture = std::move(picture), decoding = usualDecoding(), withRoom = screen().wantsRoomForTextures()] {
            const Bitmap pixels = decodeImage(picture, decoding);
            return Loaded{pixels, withRoom ? TextureRoom(pixels) : TextureRoom()};
        },
        [report = Callback<Ref<Texture>>(std::move(done), owner)](Loaded loaded) {
            // decodeImage() never returns an empty bitmap, so empty pixels stand for a failure.
            if (!report || loaded.pixels.empty())
                return report(nullptr);
            const auto texture = make<Texture>(loaded.pixels);
            // The closure keeps the texture alive until its pixels have been handed over.
            screen().upload(texture->surface(), std::move(loaded.room), [texture, report] { report(texture); });
        });
}

Ref<Texture> makeTexture(double width, double height, Argb argb) {
    return make<Texture>(width, height, argb);
}

} // namespace eng
