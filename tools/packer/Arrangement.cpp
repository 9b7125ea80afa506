/*
 * Packs rectangles into one sheet without overlap and looks for the sheet of least area. `arrange`
 * tries a range of widths; for each, `arrangeIn` places the sizes from the tallest down, and
 * `FreeRoom` keeps track of what is left. A width at which something finds no place is dropped,
 * and the result is empty if that happens at every width.
 */
#include "packer/Arrangement.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <tuple>

namespace packer {

namespace {

constexpr int WIDTHS_TRIED = 48;

/// The free room of a sheet, as all the largest rectangles that fit into it. They overlap each other.
class FreeRoom {
public:
    FreeRoom(int width, int height) : _rects{{0, 0, width, height}} {}

    /// Takes the topmost, then leftmost place of this size.
    std::optional<Rect> take(int width, int height) {
        std::optional<Rect> best;
        for (const Rect& free : _rects)
            if (free.w >= width && free.h >= height && (!best || std::tie(free.y, free.x) < std::tie(best->y, best->x)))
                best = Rect{free.x, free.y, width, height};
        if (best)
            cutOut(*best);
        return best;
    }

private:
    // What remains of a free rectangle is up to four strips, each over its full height or width,
    // hence the overlaps. Cutting 4 by 3 from the corner of 10 by 10 leaves 6 by 10 on the right
    // and 10 by 7 below; the left and upper strips have no size and are dropped.
    void cutOut(const Rect& used) {
        std::vector<Rect> pieces;
        for (const Rect& free : _rects)
            if (free.overlaps(used))
                pieces.insert(pieces.end(), {{free.x, free.y, used.x - free.x, free.h},
                                             {free.x, free.y, free.w, used.y - free.y},
                                             {used.right(), free.y, free.right() - used.right(), free.h},
                                             {free.x, used.bottom(), free.w, free.bottom() - used.bottom()}});
        // The strips were collected before this, as they are computed from the rectangles removed
        // here.
        std::erase_if(_rects, [&](const Rect& free) { return free.overlaps(used); });
        for (const Rect& piece : pieces)
            if (piece.w > 0 && piece.h > 0)
                add(piece);
    }

    // Keeps the list free of rectangles that lie inside another, which would offer no new place.
    void add(const Rect& piece) {
        if (std::any_of(_rects.begin(), _rects.end(), [&](const Rect& free) { return free.contains(piece); }))
            return;
        std::erase_if(_rects, [&](const Rect& free) { return piece.contains(free); });
        _rects.push_back(piece);
    }

    std::vector<Rect> _rects;
};

std::vector<std::size_t> tallestFirst(const std::vector<Rect>& sizes) {
    std::vector<std::size_t> order(sizes.size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(), [&](std::size_t a, std::size_t b) {
        return std::tie(sizes[a].h, sizes[a].w) > std::tie(sizes[b].h, sizes[b].w);
    });
    return order;
}

std::optional<Arrangement> arrangeIn(const std::vector<Rect>& sizes, int width, int height) {
    FreeRoom room(width, height);
    // Starts as a copy of the sizes, so places can be written by the caller's index although they
    // are handed out in another order.
    Arrangement sheet{.places = sizes};
    for (std::size_t index : tallestFirst(sizes)) {
        const std::optional<Rect> place = room.take(sizes[index].w, sizes[index].h);
        if (!place)
            return std::nullopt;
        sheet.places[index] = *place;
        sheet.width = std::max(sheet.width, place->right());
        sheet.height = std::max(sheet.height, place->bottom());
    }
    return sheet;
}

} // namespace

std::optional<Arrangement> arrange(const std::vector<Rect>& sizes, int longestSide) {
    double area = 0;
    int widest = 0;
    for (const Rect& size : sizes) {
        area += double(size.w) * size.h;
        widest = std::max(widest, size.w);
    }
    // Sheets from half to twice as wide as a square that could hold them all.
    const int square = int(std::sqrt(area));
    // With an area of 10,000 the square is 100 and the widths run from 50 to 200, unless the
    // widest piece or `longestSide` moves these ends.
    const int from = std::min(std::max(widest, square / 2), longestSide);
    const int to = std::min(2 * std::max(widest, square), longestSide);
    std::optional<Arrangement> best;
    for (int step = 0; step <= WIDTHS_TRIED; ++step) {
        auto sheet = arrangeIn(sizes, from + (to - from) * step / WIDTHS_TRIED, longestSide);
        // Compares the extent really used, not the width tried. On a tie the earlier, narrower try
        // stays.
        if (sheet && (!best || sheet->width * sheet->height < best->width * best->height))
            best = std::move(sheet);
    }
    return best;
}

} // namespace packer
