/*
 * Works on premultiplied pixels in memory. A read goes through pixels(), which makes the shared
 * storage's contents once; a change goes through editPixels(), which makes them too and then moves
 * to a storage of its own if another bitmap shares this one. The drawing methods turn fractional
 * rectangles into clipped runs of whole columns and rows, one axis at a time, and loop over those,
 * so the inner loops need no bounds checks. Straight colours are premultiplied on their way in.
 */
#include "engine/graphics/Bitmap.h"

#include "engine/base/Log.h"
#include "engine/graphics/detail/Pixels.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <mutex>
#include <utility>
#include <vector>

namespace eng {

struct Bitmap::Storage {
    std::vector<Argb> pixels;
    // Empty when the pixels just stay transparent. It is dropped once it has run, together with
    // what it has captured.
    std::function<void(std::span<Argb>)> paint;
    std::once_flag made; ///< copies of a bitmap may be read on several threads
};

namespace {

/// The pixels from `begin` up to `end`, along one axis.
struct Run {
    int begin;
    int end;
};

bool isFinite(const Rect& rect) {
    // An infinity or a NaN in any of the four numbers carries over into the sum, so one test does
    // for them all.
    if (std::isfinite(rect.right() + rect.bottom()))
        return true;
    logWarning("Bitmap: a place or a size is no number");
    return false;
}

int within(double place, int size) {
    // Clamping comes before the cast, because turning a double beyond int's range into an int is
    // undefined. A NaN has to be turned away earlier, by isFinite().
    return static_cast<int>(std::clamp<double>(place, 0, size));
}

/// The pixels whose centres lie in the stretch.
Run centresIn(double start, double length, int size) {
    // Pixel i has its centre at i + 0.5. A start of 0.5 and a length of 2 give pixels 0 and 1:
    // centre 0.5 is in and 2.5 is out, so stretches that adjoin neither overlap nor leave a gap.
    return {within(std::ceil(start - 0.5), size), within(std::ceil(start + length - 0.5), size)};
}

/// The pixels that the stretch touches at all.
Run touchedBy(double start, double length, int size) {
    // The same stretch from 0.5 to 2.5 gives pixels 0, 1 and 2 here, the outer two being only half
    // covered.
    return {within(std::floor(start), size), within(std::ceil(start + length), size)};
}

/// How much of the pixel (x, y) lies inside the rectangle with rounded corners, 0..255.
std::uint32_t coverage(const Rect& rect, Point ellipse, int x, int y) {
    // `ellipse` holds whole diameters, cut to the rectangle's sides and halved to radii.
    const Point radius{std::min(ellipse.x, rect.width) / 2, std::min(ellipse.y, rect.height) / 2};
    const Point fromCentre{std::abs(x + 0.5 - rect.center().x), std::abs(y + 0.5 - rect.center().y)};
    // An edge at 2.5 of a rectangle that starts at 0 covers half of pixel 2: 1.25 - 1.25 + 0.5 =
    // 0.5.
    double covered = std::clamp(rect.width / 2 - fromCentre.x + 0.5, 0.0, 1.0) *
                     std::clamp(rect.height / 2 - fromCentre.y + 0.5, 0.0, 1.0);
    const Point inCorner = fromCentre - Point{rect.width / 2, rect.height / 2} + radius;
    // Only pixels beyond the corner ellipse's centre on both axes are rounded. A radius of 0 keeps
    // the corner square and must not reach the divisions.
    if (radius.x > 0 && radius.y > 0 && inCorner.x > 0 && inCorner.y > 0) {
        const Point unit{inCorner.x / radius.x, inCorner.y / radius.y};
        // Dividing by the slope turns the distance from the ellipse into pixels. With both radii
        // 10, the point (6, 8) has length 1 and is half covered; (6.3, 8.4) has length 1.05, and
        // 0.05 / 0.1 = 0.5 brings it down to 0.
        const double slope = std::hypot(unit.x / radius.x, unit.y / radius.y) / unit.length();
        covered = std::min(covered, std::clamp(0.5 - (unit.length() - 1) / slope, 0.0, 1.0));
    }
    return static_cast<std::uint32_t>(covered * 255 + 0.5);
}

/// The source pixels that one target pixel is mixed from, along one axis.
struct Taps {
    int first = 0;
    std::vector<float> weights;
};

/// A tent as wide as a source pixel when enlarging and as a target pixel when reducing, so that none is skipped.
Taps tapsAt(double centre, double step, int size, bool smooth) {
    // A centre outside the picture takes the border pixel. `size` must be at least 1.
    const int nearest = within(centre, size - 1);
    if (!smooth)
        return {nearest, {1}};
    // Enlarging twofold, a centre at 0.75 with reach 1 weighs pixels 0 and 1 by 0.75 and 0.25.
    // Reducing by two, a centre at 1 with reach 2 weighs pixels 0, 1 and 2 by 0.75, 0.75 and 0.25
    // before they are scaled.
    const double reach = std::max(step, 1.0);
    const Run run = centresIn(centre - reach, 2 * reach, size);
    Taps taps{run.begin};
    float sum = 0;
    for (int i = run.begin; i < run.end; ++i)
        sum += taps.weights.emplace_back(static_cast<float>(1 - std::abs(i + 0.5 - centre) / reach));
    // Without weight there would be nothing to mix, or a division by zero.
    if (!(sum > 0))
        return {nearest, {1}};
    // The weights must add up to 1 even at the border, where part of the tent hangs outside the
    // picture; otherwise the edges would fade.
    for (float& weight : taps.weights)
        weight /= sum;
    return taps;
}

// Each pixel counts with its row's weight times its column's. Mixing premultiplied values keeps
// the colour of transparent neighbours from bleeding in.
Argb mix(std::span<const Argb> pixels, int width, const Taps& across, const Taps& down) {
    std::array<float, 4> sum{};
    for (size_t row = 0; row < down.weights.size(); ++row) {
        const Argb* line = &pixels[(down.first + row) * width + across.first];
        for (size_t column = 0; column < across.weights.size(); ++column)
            for (int channel = 0; channel < 4; ++channel)
                sum[channel] +=
                    static_cast<float>(line[column] >> 8 * channel & 255) * down.weights[row] * across.weights[column];
    }
    Argb mixed = 0;
    // Adds a half to round to the nearest level; the cap catches float sums that end up a little
    // above 255, which would spill into the next channel.
    for (int channel = 0; channel < 4; ++channel)
        mixed |= std::min(static_cast<Argb>(sum[channel] + 0.5f), 255u) << 8 * channel;
    return mixed;
}

} // namespace

Bitmap::Bitmap(int width, int height, Argb fill) {
    if (width < 0 || height < 0 || width > MAX_SIDE || height > MAX_SIDE) {
        logWarning("Bitmap: a side must lie between 0 and " + std::to_string(MAX_SIDE));
        return;
    }
    _width = width;
    _height = height;
    _storage = std::make_shared<Storage>();
    // A fill of alpha 0 is what resize() in pixels() leaves anyway, so it needs no painter.
    if (const Argb pixel = premultiply(fill))
        _storage->paint = [pixel](std::span<Argb> pixels) { std::fill(pixels.begin(), pixels.end(), pixel); };
}

Bitmap Bitmap::deferred(int width, int height, std::function<void(std::span<Argb>)> paint) {
    Bitmap bitmap(width, height);
    // A refused size has no storage to hold the painter, and with a side of 0 it is dropped
    // without a call.
    if (!bitmap.empty())
        bitmap._storage->paint = std::move(paint);
    return bitmap;
}

std::span<const Argb> Bitmap::pixels() const {
    if (!_storage)
        return {};
    // Concurrent readers wait here until the first has finished. Should the painter throw, the
    // next reader enters again, but finds no painter any more and gets the pixels as they were
    // left.
    std::call_once(_storage->made, [this] {
        _storage->pixels.resize(static_cast<size_t>(_width) * _height);
        if (const auto paint = std::exchange(_storage->paint, nullptr))
            paint(_storage->pixels);
    });
    return _storage->pixels;
}

std::span<Argb> Bitmap::editPixels() {
    // Has to come first: the painter must have run before its pixels can be copied.
    const std::span<const Argb> present = pixels();
    if (present.empty())
        return {};
    if (_storage.use_count() > 1) {
        // The new storage's flag is still unset, so the next pixels() enters its block once more;
        // resizing to the same size without a painter changes nothing there.
        auto own = std::make_shared<Storage>();
        own->pixels.assign(present.begin(), present.end());
        _storage = std::move(own);
    }
    return _storage->pixels;
}

Argb Bitmap::pixel(int x, int y) const {
    if (x < 0 || y < 0 || x >= _width || y >= _height)
        return 0;
    return unpremultiply(pixels()[y * _width + x]);
}

void Bitmap::setPixel(int x, int y, Argb argb) {
    if (x >= 0 && y >= 0 && x < _width && y < _height)
        editPixels()[y * _width + x] = premultiply(argb);
}

void Bitmap::copy(const Bitmap& source, const Rect& part, int x, int y) {
    if (!isFinite(part))
        return;
    // A bitmap that is copied into itself is read as it was.
    const Bitmap original = &source == this ? source : Bitmap();
    // `original` holds a second reference to the storage, which makes editPixels() below move this
    // bitmap to a new one and leave the old pixels readable.
    const Bitmap& from = &source == this ? original : source;
    // Taken from the unclipped part, so that what is cut off at the source's edge still takes up
    // room. With part.x = -2 and x = 10 the shift is 12, and source column 0 lands in column 12.
    const Point shift{x - std::ceil(part.x - 0.5), y - std::ceil(part.y - 0.5)};
    const Run fromColumns = centresIn(part.x, part.width, from._width);
    const Run fromRows = centresIn(part.y, part.height, from._height);
    const Run columns = centresIn(fromColumns.begin + shift.x, fromColumns.end - fromColumns.begin, _width);
    const Run rows = centresIn(fromRows.begin + shift.y, fromRows.end - fromRows.begin, _height);
    // Leaving before editPixels() spares an untouched bitmap the copy of its pixels.
    if (columns.begin >= columns.end || rows.begin >= rows.end)
        return;
    const std::span<Argb> target = editPixels();
    const std::span<const Argb> pixels = from.pixels();
    for (int row = rows.begin; row < rows.end; ++row) {
        const auto start = static_cast<size_t>((row - shift.y) * from._width + columns.begin - shift.x);
        std::copy_n(&pixels[start], columns.end - columns.begin, &target[row * _width + columns.begin]);
    }
}

void Bitmap::fillRect(const Rect& rect, Argb argb) {
    if (!isFinite(rect))
        return;
    const Run columns = centresIn(rect.x, rect.width, _width);
    const Run rows = centresIn(rect.y, rect.height, _height);
    const std::span<Argb> target = editPixels();
    // The test on the columns keeps an empty run from addressing an element past the end of the
    // last row.
    for (int row = rows.begin; row < rows.end && columns.begin < columns.end; ++row)
        std::fill_n(&target[row * _width + columns.begin], columns.end - columns.begin, premultiply(argb));
}

void Bitmap::roundCorners(double ellipseWidth, double ellipseHeight) {
    if (!isFinite({0, 0, ellipseWidth, ellipseHeight}))
        return;
    const Rect whole{0, 0, static_cast<double>(_width), static_cast<double>(_height)};
    const std::span<Argb> target = editPixels();
    for (int y = 0; y < _height; ++y)
        for (int x = 0; x < _width; ++x) {
            Argb& pixel = target[y * _width + x];
            // Scaling colour and alpha together is right only because the pixels are
            // premultiplied.
            pixel = scalePixel(pixel, coverage(whole, {ellipseWidth, ellipseHeight}, x, y));
        }
}

void Bitmap::draw(const Bitmap& source, double x, double y, double width, double height, bool smooth) {
    if (!isFinite({x, y, width, height}) || source.empty() || width <= 0 || height <= 0)
        return;
    // Keeps the old pixels readable when a bitmap is drawn into itself, as in copy().
    const Bitmap original = source;
    const Run columns = centresIn(x, width, _width);
    const Run rows = centresIn(y, height, _height);
    // Source pixels per target pixel: a picture 100 wide drawn 50 wide gives 2. A tiny width can
    // make this overflow although the width itself is finite, hence the test that follows.
    const Point step{original._width / width, original._height / height};
    if (!isFinite({0, 0, step.x, step.y}))
        return;
    std::vector<Taps> across;
    // The columns' taps are the same in each row, so they are worked out once. A target pixel's
    // centre is led back into the source: with x = 10 and a step of 2, column 10 reads around 0.5
    // * 2 = 1.
    for (int column = columns.begin; column < columns.end; ++column)
        across.push_back(tapsAt((column + 0.5 - x) * step.x, step.x, original._width, smooth));

    const std::span<Argb> target = editPixels();
    const std::span<const Argb> pixels = original.pixels();
    for (int row = rows.begin; row < rows.end; ++row) {
        const Taps down = tapsAt((row + 0.5 - y) * step.y, step.y, original._height, smooth);
        for (int column = columns.begin; column < columns.end; ++column) {
            Argb& pixel = target[row * _width + column];
            pixel = paintOver(mix(pixels, original._width, across[column - columns.begin], down), pixel);
        }
    }
}

void Bitmap::fillRoundRect(double x, double y, double width, double height, double ellipseWidth, double ellipseHeight,
                           Color color, double alpha) {
    const Rect rect{x, y, width, height};
    if (!isFinite(rect) || !isFinite({0, 0, ellipseWidth, ellipseHeight}) || rect.empty())
        return;
    const Argb paint = premultiply(withAlpha(color, alpha));
    // Takes in pixels that are only partly covered, unlike fillRect(), since coverage() softens
    // the edges.
    const Run columns = touchedBy(x, width, _width);
    const Run rows = touchedBy(y, height, _height);
    const std::span<Argb> target = editPixels();
    for (int row = rows.begin; row < rows.end; ++row)
        for (int column = columns.begin; column < columns.end; ++column) {
            Argb& pixel = target[row * _width + column];
            pixel = paintOver(scalePixel(paint, coverage(rect, {ellipseWidth, ellipseHeight}, column, row)), pixel);
        }
}

} // namespace eng
