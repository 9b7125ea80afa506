/*
 * Picks a format by the file's first bytes, measures the picture and then decodes it, at once or
 * inside a deferred bitmap's painter. The measuring comes first in both cases, so a wrong kind, a
 * bad size or a file that fails the structure check throws right away.
 */
#include "engine/graphics/ImageCodec.h"

#include "engine/base/Callback.h"
#include "engine/base/Log.h"
#include "engine/formats/FormatError.h"
#include "engine/graphics/detail/ImageFormat.h"
#include "engine/time/Config.h"
#include "engine/time/detail/Reports.h"

namespace eng {

namespace {

const ImageFormat& formatOf(ByteView bytes) {
    for (const ImageFormat* format : {&PNG_FORMAT, &JPEG_FORMAT, &GIF_FORMAT})
        if (asText(bytes).starts_with(format->signature))
            return *format;
    throw FormatError("The bytes are no PNG, JPEG or GIF picture");
}

} // namespace

Decoding usualDecoding() {
    return config().backend == Backend::Null ? Decoding::WhenRead : Decoding::Now;
}

Bitmap decodeImage(ByteView bytes) {
    return decodeImage(bytes, usualDecoding());
}

Bitmap decodeImage(ByteView bytes, Decoding decoding) {
    const ImageFormat& format = formatOf(bytes);
    const ImageSize size = format.measure(bytes);
    // Checked while the sides are still unsigned, before the casts and before room is made for the
    // pixels.
    if (size.width == 0 || size.height == 0 || size.width > Bitmap::MAX_SIDE || size.height > Bitmap::MAX_SIDE)
        throw FormatError("A picture's sides must lie between 1 and " + std::to_string(Bitmap::MAX_SIDE));
    const int width = static_cast<int>(size.width);
    const int height = static_cast<int>(size.height);

    if (decoding == Decoding::Now) {
        Bitmap bitmap(width, height);
        format.decode(bytes, bitmap.editPixels());
        return bitmap;
    }
    // The painter keeps its own copy of the file, as the caller's bytes may be gone when it runs.
    return Bitmap::deferred(width, height, [&format, file = toBytes(bytes)](std::span<Argb> pixels) {
        // Whoever reads pixels expects no exception, so a late fault is logged and half-decoded
        // rows are wiped.
        try {
            format.decode(file, pixels);
        } catch (const FormatError& error) {
            logWarning(error.what());
            std::fill(pixels.begin(), pixels.end(), 0);
        }
    });
}

void decodeImage(Bytes bytes, std::function<void(std::optional<Bitmap>)> done, Object* owner) {
    computeOnWorker(
        Lane::Decode,
        [bytes = std::move(bytes), decoding = usualDecoding()] { return std::optional(decodeImage(bytes, decoding)); },
        Callback<std::optional<Bitmap>>(std::move(done), owner));
}

} // namespace eng
