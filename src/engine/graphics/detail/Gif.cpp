/*
 * Decodes the first picture of a GIF through giflib, which pulls its bytes from memory by way of
 * feed(). Constructing the reader opens the file and goes past the extensions to the picture's
 * header, noting palette and transparent index. After that either skipPixels() or readPixels()
 * runs, once, since both use up the same data. A fault in giflib becomes a FormatError.
 */
#include "engine/formats/FormatError.h"
#include "engine/graphics/detail/ImageFormat.h"

#include <algorithm>
#include <gif_lib.h>
#include <memory>

namespace eng {

namespace {

/// The rows of one pass over a picture.
struct Pass {
    int first;
    int step;
};
constexpr Pass PLAIN[] = {{0, 1}};
// Interlaced rows are stored in four passes. A picture 10 high comes as rows 0, 8, then 4, then 2,
// 6, then 1, 3, 5, 7, 9.
constexpr Pass INTERLACED[] = {{0, 8}, {4, 8}, {2, 4}, {1, 2}};

/// Reads a file up to the end of its first picture; the later pictures of an animation are never looked at.
class GifReader {
public:
    explicit GifReader(ByteView file) : _rest(file) {
        int error = 0;
        // giflib keeps `this` as UserData and calls feed() already while opening, so `_rest` has
        // to be set by then.
        _gif.reset(DGifOpen(this, feed, &error));
        if (!_gif)
            fail(error);
        seekPicture();
    }

    ImageSize size() const { return {static_cast<uint32_t>(_gif->SWidth), static_cast<uint32_t>(_gif->SHeight)}; }

    // Walks the compressed blocks up to the empty one that ends them, without unpacking; a file
    // cut short fails on the way.
    void skipPixels() {
        int codeSize = 0;
        GifByteType* block = nullptr;
        for (check(DGifGetCode(_gif.get(), &codeSize, &block)); block;)
            check(DGifGetCodeNext(_gif.get(), &block));
    }

    void readPixels(std::span<Argb> pixels) {
        const GifImageDesc& picture = _gif->Image;
        std::vector<GifPixelType> line(picture.Width);
        for (const Pass pass : picture.Interlace ? std::span<const Pass>(INTERLACED) : std::span<const Pass>(PLAIN))
            for (int row = pass.first; row < picture.Height; row += pass.step) {
                check(DGifGetLine(_gif.get(), line.data(), picture.Width));
                // The picture may be smaller than the canvas, and what it leaves free stays
                // untouched. On a canvas 10 wide, a picture at Left 2 and Top 1 puts its first
                // pixel at 1 * 10 + 2 = 12.
                std::transform(line.begin(), line.end(), &pixels[(picture.Top + row) * _gif->SWidth + picture.Left],
                               [this](GifPixelType index) { return colorOf(index); });
            }
    }

private:
    struct Closer {
        void operator()(GifFileType* gif) const { DGifCloseFile(gif, nullptr); }
    };

    static int feed(GifFileType* gif, GifByteType* to, int wanted) {
        std::span<const uint8_t>& rest = static_cast<GifReader*>(gif->UserData)->_rest;
        const size_t given = std::min<size_t>(wanted, rest.size());
        std::copy_n(rest.begin(), given, to);
        rest = rest.subspan(given);
        // Fewer bytes than wanted tell giflib that the file has ended.
        return static_cast<int>(given);
    }

    [[noreturn]] static void fail(int error) {
        const char* text = GifErrorString(error);
        throw FormatError(std::string("GIF: ") + (text ? text : "the file is damaged"));
    }

    void check(int result) const {
        if (result == GIF_ERROR)
            fail(_gif->Error);
    }

    void seekPicture() {
        GifRecordType record{};
        for (check(DGifGetRecordType(_gif.get(), &record)); record == EXTENSION_RECORD_TYPE;
             check(DGifGetRecordType(_gif.get(), &record)))
            readExtension();
        if (record != IMAGE_DESC_RECORD_TYPE)
            fail(D_GIF_ERR_NO_IMAG_DSCR);
        check(DGifGetImageHeader(_gif.get()));
        const GifImageDesc& picture = _gif->Image;
        // readPixels() relies on this: it writes without checking that the picture lies within the
        // canvas.
        if (picture.Width <= 0 || picture.Height <= 0 || picture.Left + picture.Width > _gif->SWidth ||
            picture.Top + picture.Height > _gif->SHeight)
            fail(D_GIF_ERR_IMAGE_DEFECT);
        // The picture's own colours go before those of the whole file.
        _palette = picture.ColorMap ? picture.ColorMap : _gif->SColorMap;
        if (!_palette)
            fail(D_GIF_ERR_NO_COLOR_MAP);
    }

    void readExtension() {
        int code = 0;
        GifByteType* block = nullptr;
        check(DGifGetExtension(_gif.get(), &code, &block));
        GraphicsControlBlock control{};
        // The block's first byte is its length, which giflib takes apart from the data. With
        // several such extensions the last valid one before the picture counts.
        if (code == GRAPHICS_EXT_FUNC_CODE && block && DGifExtensionToGCB(block[0], block + 1, &control) == GIF_OK)
            _transparent = control.TransparentColor;
        // The remaining blocks must be read too, or the next record would be looked for in their
        // midst.
        while (block)
            check(DGifGetExtensionNext(_gif.get(), &block));
    }

    Argb colorOf(int index) const {
        // An index beyond the palette counts as transparent instead of reading past its end.
        // Pixels are thus either opaque or 0, which is the same premultiplied or not.
        if (index == _transparent || index >= _palette->ColorCount)
            return 0;
        const GifColorType color = _palette->Colors[index];
        return 0xFF000000 | color.Red << 16 | color.Green << 8 | color.Blue;
    }

    std::span<const uint8_t> _rest;
    // Closes the file even when seekPicture() throws in the constructor, where ~GifReader() would
    // not run.
    std::unique_ptr<GifFileType, Closer> _gif;
    // Points into what `_gif` owns.
    const ColorMapObject* _palette = nullptr;
    int _transparent = NO_TRANSPARENT_COLOR;
};

ImageSize measureGif(ByteView file) {
    GifReader reader(file);
    reader.skipPixels();
    return reader.size();
}

void decodeGif(ByteView file, std::span<Argb> pixels) {
    GifReader(file).readPixels(pixels);
}

} // namespace

// The start that GIF87a and GIF89a have in common.
const ImageFormat GIF_FORMAT{"GIF8", measureGif, decodeGif};

} // namespace eng
