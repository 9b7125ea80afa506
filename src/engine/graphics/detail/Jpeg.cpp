/*
 * Decodes JPEG files with libjpeg straight into the caller's pixels. A reader serves one file:
 * readHeader() sets up the library and must come first, then reachesEndMarker() or readPixels()
 * builds on its state. Library calls that can fail run inside attempt(), because fail() jumps back
 * to the point that attempt() has set.
 */
#include "engine/formats/FormatError.h"
#include "engine/graphics/detail/ImageFormat.h"

#include <csetjmp>
#include <cstdio>

#include <jerror.h>
#include <jpeglib.h>

namespace eng {

namespace {

/// A progressive file can ask for any number of passes over the whole picture; real ones have about ten.
constexpr int MAX_SCANS = 100;

/// libjpeg's state for one file. The library reports a fault by a long jump, which attempt() turns into an exception.
class JpegReader {
public:
    explicit JpegReader(ByteView file) : _file(file) {
        _info.err = jpeg_std_error(&_errors);
        _info.client_data = this;
        _errors.error_exit = fail;
        // A file that ends too early is only a warning to libjpeg, which would fill up the
        // picture; here it is made a failure. Other warnings are passed over.
        _errors.emit_message = [](j_common_ptr info, int) {
            if (info->err->msg_code == JWRN_JPEG_EOF)
                fail(info);
        };
        // Called again and again during the work, so that a file with too many scans is given up
        // midway.
        _progress.progress_monitor = [](j_common_ptr info) {
            if (reinterpret_cast<j_decompress_ptr>(info)->input_scan_number > MAX_SCANS)
                ERREXIT1(info, JERR_BAD_SCAN_SCRIPT, MAX_SCANS);
        };
    }
    JpegReader(const JpegReader&) = delete;
    // Also works when the library was never set up, since `_info` starts out zeroed.
    ~JpegReader() { jpeg_destroy_decompress(&_info); }

    ImageSize readHeader() {
        attempt([this] {
            jpeg_create_decompress(&_info);
            // Has to follow the creation, which clears the struct except for `err` and
            // `client_data`.
            _info.progress = &_progress;
            jpeg_mem_src(&_info, _file.data(), _file.size());
            jpeg_read_header(&_info, TRUE);
        });
        if (_info.num_components != 1 && _info.num_components != 3)
            throw FormatError("JPEG: neither grey nor RGB");
        return {_info.image_width, _info.image_height};
    }

    bool reachesEndMarker() const {
        // Searches only what the header has left unread, so the end marker of a thumbnail embedded
        // there is not mistaken for the picture's own.
        return asText(_file).substr(_file.size() - _info.src->bytes_in_buffer).rfind("\xFF\xD9") != std::string::npos;
    }

    void readPixels(std::span<Argb> pixels) {
        attempt([&] {
            // On a little-endian machine these bytes read as 0xAARRGGBB. Alpha is 255 throughout,
            // so nothing needs premultiplying.
            _info.out_color_space = JCS_EXT_BGRA;
            jpeg_start_decompress(&_info);
            while (_info.output_scanline < _info.output_height) {
                auto* row = reinterpret_cast<JSAMPROW>(&pixels[_info.output_scanline * _info.output_width]);
                jpeg_read_scanlines(&_info, &row, 1);
            }
        });
    }

private:
    [[noreturn]] static void fail(j_common_ptr info) {
        std::longjmp(static_cast<JpegReader*>(info->client_data)->_escape, 1);
    }

    /// `work` must hold nothing that has a destructor.
    template <class Work>
    void attempt(Work work) {
        // setjmp() gives 0 at first; after a fault control comes back here with 1 and goes on to
        // the message.
        if (setjmp(_escape) == 0)
            return work();
        char message[JMSG_LENGTH_MAX];
        _errors.format_message(reinterpret_cast<j_common_ptr>(&_info), message);
        throw FormatError(std::string("JPEG: ") + message);
    }

    ByteView _file;
    jpeg_decompress_struct _info{};
    jpeg_error_mgr _errors{};
    jpeg_progress_mgr _progress{};
    std::jmp_buf _escape;
};

ImageSize measureJpeg(ByteView file) {
    JpegReader reader(file);
    const ImageSize size = reader.readHeader();
    if (!reader.reachesEndMarker())
        throw FormatError("JPEG: the file is cut short");
    return size;
}

void decodeJpeg(ByteView file, std::span<Argb> pixels) {
    JpegReader reader(file);
    reader.readHeader();
    reader.readPixels(pixels);
}

} // namespace

const ImageFormat JPEG_FORMAT{"\xFF\xD8\xFF", measureJpeg, decodeJpeg};

} // namespace eng
