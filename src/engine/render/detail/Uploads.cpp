#include "engine/render/detail/Uploads.h"

#include "engine/graphics/detail/Surface.h"
#include "engine/render/detail/GpuTexture.h"
#include "engine/time/detail/Reports.h"

#include <algorithm>
#include <chrono>
#include <malloc.h>

namespace eng {

namespace {

/// A tenth of a millisecond's copying.
constexpr int PIXELS_AT_ONCE = 1 << 18;

constexpr size_t PAGE_BYTES = 4096;
/// The rasteriser begins each row of a texture on a new cache line, and adds up to three rows.
constexpr size_t LINE_BYTES = 64;
constexpr size_t MORE_ROWS = 4;

/// The most that the C library lets a program choose: larger blocks always come fresh from the system.
constexpr int LARGEST_KEPT_BLOCK = 32 << 20;
constexpr int MOST_KEPT_BYTES = 1 << 30;

} // namespace

void TextureRoom::shareOneHeap() {
    mallopt(M_ARENA_MAX, 1);
    mallopt(M_MMAP_THRESHOLD, LARGEST_KEPT_BLOCK);
    mallopt(M_TRIM_THRESHOLD, MOST_KEPT_BYTES);
}

TextureRoom::TextureRoom(const Bitmap& pixels) {
    const size_t rowBytes = (sizeof(Argb) * pixels.width() / LINE_BYTES + 1) * LINE_BYTES;
    const size_t size = rowBytes * (pixels.height() + MORE_ROWS);
    _memory = std::make_unique_for_overwrite<std::byte[]>(size);
    for (size_t place = 0; place < size; place += PAGE_BYTES)
        static_cast<volatile std::byte&>(_memory[place]) = std::byte();
}

bool Uploads::wantRoom() const {
    return _context->software;
}

void Uploads::add(std::shared_ptr<Surface> surface, TextureRoom room, std::function<void()> done) {
    _waiting.push_back({std::move(surface), std::move(room), std::move(done)});
}

void Uploads::goOn(double forMs) {
    using Clock = std::chrono::steady_clock;
    const auto end = Clock::now() + std::chrono::duration<double, std::milli>(forMs);
    while (!_waiting.empty() && Clock::now() < end) {
        if (!writeSome(_waiting.front()))
            continue;
        postReport(std::move(_waiting.front().done));
        _waiting.pop_front();
    }
}

bool Uploads::writeSome(Upload& upload) {
    const Bitmap& pixels = upload.surface->waitingPixels();
    if (pixels.empty())
        return true; // drawn meanwhile, or disposed
    if (!upload.texture) {
        upload.room = {};
        upload.texture = std::make_shared<GpuTexture>(_context, pixels.width(), pixels.height());
    }
    const int count = std::min(std::max(PIXELS_AT_ONCE / pixels.width(), 1), pixels.height() - upload.rows);
    upload.texture->writeRows(pixels, upload.rows, count);
    upload.rows += count;
    if (upload.rows < pixels.height())
        return false;
    upload.surface->setTexture(std::move(upload.texture));
    return true;
}

} // namespace eng
