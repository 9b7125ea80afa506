/*
 * Draws glyphs and halos once and packs them into shared texture pages. get() answers from the
 * entries or computes the shape, and store() uploads it to a shelf, a row on the newest page.
 * Shelves fill from left to right and pages from top to bottom; when the last page is full,
 * everything is dropped and begun again.
 */
#include "engine/text/detail/GlyphCache.h"

#include "engine/text/detail/VectorFont.h"

#include <bit>

namespace eng {
namespace {

/// No power of two, for which the software rasteriser would compile its shaders anew.
constexpr int PAGE_SIDE = 1016;
constexpr size_t MAX_PAGES = 8;
/// Heights are rounded up to this, so that a shelf serves many glyphs.
constexpr int SHELF_STEP = 8;
/// A transparent frame around each picture keeps its edge soft and its neighbours out when it is drawn scaled.
constexpr int FRAME = 1;

// Coverage 0x80 becomes 0x80808080: all four channels get the same value, which is white with
// premultiplied alpha.
Bitmap framedWhite(const GlyphMask& mask) {
    Bitmap bitmap(mask.width + 2 * FRAME, mask.height + 2 * FRAME);
    const uint8_t* coverage = mask.coverage.data();
    for (int row = 0; row < mask.height; ++row) {
        Argb* pixel = bitmap.editPixels().data() + (row + FRAME) * bitmap.width() + FRAME;
        for (int column = 0; column < mask.width; ++column)
            *pixel++ = *coverage++ * 0x01010101u;
    }
    return bitmap;
}

} // namespace

size_t GlyphCache::Hash::operator()(const Key& key) const {
    const float reach = key.halo ? key.halo->grown + key.halo->blurX : 0;
    size_t hash = std::hash<VectorFont*>()(key.font) + key.glyph;
    // The halo's blurY and strength are not hashed; keys that differ only there collide and are
    // told apart by their equality.
    for (const float number : {key.size, key.shift, reach})
        hash = hash * 1000003 + std::bit_cast<uint32_t>(number);
    return hash;
}

GlyphCache::Entry GlyphCache::get(const Key& key) {
    if (const auto found = _entries.find(key); found != _entries.end())
        return found->second;
    const GlyphShape shape = key.font->shape(key.glyph, key.size, key.shift);
    // store() may clear the entries when the pages are full, so the new one is entered after it.
    // Empty entries are kept too, which spares computing a blank glyph again.
    const Entry entry = key.halo ? store(key.halo->around(shape)) : store(shape.mask);
    _entries.emplace(key, entry);
    return entry;
}

void GlyphCache::forget(const VectorFont* font) {
    std::erase_if(_entries, [font](const auto& entry) { return entry.first.font == font; });
}

void GlyphCache::clear() {
    _entries.clear();
    _pages.clear();
    _shelves.clear();
}

GlyphCache::Entry GlyphCache::store(const GlyphMask& mask) {
    const int width = mask.width + 2 * FRAME;
    const int height = mask.height + 2 * FRAME;
    if (mask.coverage.empty() || std::max(width, height) > PAGE_SIDE)
        return {};
    // A picture 15 high asks for a shelf of 16. This may add a page, so it must come before
    // _pages.back() is read.
    Shelf& shelf = shelfFor(width, (height + SHELF_STEP - 1) / SHELF_STEP * SHELF_STEP);
    const int x = std::exchange(shelf.used, shelf.used + width);
    _pages.back()->uploadPart(framedWhite(mask), x, shelf.top);
    return {_pages.back(),    uint16_t(x),       uint16_t(shelf.top), uint16_t(width),
            uint16_t(height), mask.left - FRAME, mask.top - FRAME};
}

GlyphCache::Shelf& GlyphCache::shelfFor(int width, int height) {
    for (Shelf& shelf : _shelves) {
        if (shelf.height >= height && shelf.height <= height + SHELF_STEP && shelf.used + width <= PAGE_SIDE)
            return shelf;
    }
    const auto freeTop = [this] { return _shelves.empty() ? 0 : _shelves.back().top + _shelves.back().height; };
    if (_pages.empty() || freeTop() + height > PAGE_SIDE)
        addPage();
    // freeTop() is asked again, because addPage() empties the shelves and the answer is then 0.
    return _shelves.emplace_back(Shelf{freeTop(), height, 0});
}

void GlyphCache::addPage() {
    if (_pages.size() == MAX_PAGES)
        clear();
    // Shelves describe the newest page alone; space left on the page before stays unused.
    _shelves.clear();
    _pages.push_back(make<Texture>(Bitmap(PAGE_SIDE, PAGE_SIDE)));
    _pages.back()->onRestore([this] {
        ++_losses;
        clear();
    });
}

} // namespace eng
