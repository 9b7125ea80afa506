#include "engine/formats/FormatError.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/graphics/detail/ImageFormat.h"
#include "engine/graphics/detail/Pixels.h"

#include <algorithm>
#include <bit>
#include <png.h>

namespace eng {

static_assert(std::endian::native == std::endian::little, "an Argb is handed to libraries as the bytes B, G, R, A");

namespace {

constexpr std::string_view SIGNATURE = "\x89PNG\r\n\x1A\n";

/// libpng's record of one file.
struct PngImage : png_image {
    PngImage() : png_image{.version = PNG_IMAGE_VERSION} {}
    PngImage(const PngImage&) = delete;
    ~PngImage() { png_image_free(this); }

    void check(int succeeded) const {
        if (!succeeded)
            throw FormatError(std::string("PNG: ") + message);
    }
};

bool reachesEndChunk(ByteView file) {
    constexpr size_t CHUNK_FRAME = 12; // length, type and checksum
    for (size_t at = SIGNATURE.size(); at + CHUNK_FRAME <= file.size(); at += CHUNK_FRAME + png_get_uint_32(&file[at]))
        if (asText(file).substr(at + 4, 4) == "IEND")
            return true;
    return false;
}

ImageSize measurePng(ByteView file) {
    if (!reachesEndChunk(file))
        throw FormatError("PNG: the file is cut short");
    PngImage image;
    image.check(png_image_begin_read_from_memory(&image, file.data(), file.size()));
    return {image.width, image.height};
}

/// Reads through libpng's full interface: the simplified one mixes up the rows of an interlaced file of 16 bits.
class PngReader {
public:
    explicit PngReader(ByteView file) : _rest(file) {}
    PngReader(const PngReader&) = delete;
    ~PngReader() { png_destroy_read_struct(&_png, &_info, nullptr); }

    /// Tells whether any pixel can be transparent.
    bool read(std::span<Argb> pixels) {
        if (!_info)
            throw std::bad_alloc();
        // libpng leaves by a long jump, so nothing that it jumps over may need a destructor.
        if (setjmp(png_jmpbuf(_png)))
            throw FormatError("PNG: " + _failure);
        readHead();
        const bool hasAlpha =
            (png_get_color_type(_png, _info) & PNG_COLOR_MASK_ALPHA) || png_get_valid(_png, _info, PNG_INFO_tRNS);
        const int passes = askForBgra();
        const size_t width = png_get_image_width(_png, _info);
        for (int pass = 0; pass < passes; ++pass)
            for (size_t row = 0; row < pixels.size(); row += width)
                png_read_row(_png, reinterpret_cast<png_bytep>(&pixels[row]), nullptr);
        return hasAlpha;
    }

private:
    void readHead() {
        constexpr png_byte COLOUR_CHUNKS[] = "gAMA\0sRGB";
        png_set_read_fn(_png, this, take);
        png_set_benign_errors(_png, true);
        png_set_keep_unknown_chunks(_png, PNG_HANDLE_CHUNK_NEVER, nullptr, -1);
        png_set_keep_unknown_chunks(_png, PNG_HANDLE_CHUNK_AS_DEFAULT, COLOUR_CHUNKS, 2);
        png_read_info(_png, _info);
    }

    /// Gives the number of passes over the rows.
    int askForBgra() {
        png_set_expand(_png);
        png_set_scale_16(_png);
        png_set_gray_to_rgb(_png);
        png_set_alpha_mode(_png, PNG_ALPHA_PNG, PNG_DEFAULT_sRGB);
        png_set_bgr(_png);
        png_set_add_alpha(_png, 0xFFFF, PNG_FILLER_AFTER);
        const int passes = png_set_interlace_handling(_png);
        png_read_update_info(_png, _info);
        return passes;
    }

    static void take(png_structp png, png_bytep into, size_t count) {
        ByteView& rest = static_cast<PngReader*>(png_get_io_ptr(png))->_rest;
        if (count > rest.size())
            png_error(png, "the file is cut short");
        std::copy_n(rest.begin(), count, into);
        rest = rest.subspan(count);
    }

    static void fail(png_structp png, png_const_charp message) {
        static_cast<PngReader*>(png_get_error_ptr(png))->_failure = message;
        png_longjmp(png, 1);
    }

    ByteView _rest;
    std::string _failure;
    png_structp _png = png_create_read_struct(PNG_LIBPNG_VER_STRING, this, fail, [](png_structp, png_const_charp) {});
    png_infop _info = png_create_info_struct(_png);
};

void decodePng(ByteView file, std::span<Argb> pixels) {
    if (PngReader(file).read(pixels))
        for (Argb& pixel : pixels)
            pixel = scalePixel(pixel | 0xFF000000, pixel >> 24);
}

} // namespace

const ImageFormat PNG_FORMAT{SIGNATURE, measurePng, decodePng};

Bytes encodePng(const Bitmap& bitmap) {
    if (bitmap.empty())
        throw FormatError("PNG: a picture needs at least one pixel");
    std::vector<Argb> pixels(bitmap.pixels().begin(), bitmap.pixels().end());
    std::transform(pixels.begin(), pixels.end(), pixels.begin(), unpremultiply);

    PngImage image;
    image.width = bitmap.width();
    image.height = bitmap.height();
    image.format = PNG_FORMAT_BGRA;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    Bytes file(size);
    image.check(png_image_write_to_memory(&image, file.data(), &size, false, pixels.data(), 0, nullptr));
    file.resize(size);
    file.shrink_to_fit();
    return file;
}

} // namespace eng
