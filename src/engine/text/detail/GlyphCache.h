#pragma once

#include "engine/graphics/Texture.h"
#include "engine/text/detail/Halo.h"

#include <optional>
#include <unordered_map>
#include <vector>

namespace eng {

class VectorFont;

/// The pictures of all glyphs and halos that were drawn, in white, on pages that all text fields share. When the pages
/// are full it begins anew; an old page lives on as long as a field shows glyphs from it.
class GlyphCache {
public:
    struct Key {
        VectorFont* font = nullptr;
        uint32_t glyph = 0;
        /// The font size, and the part of a pixel by which the glyph is moved to the right.
        float size = 0;
        float shift = 0;
        /// None for the glyph itself.
        std::optional<Halo> halo;

        friend bool operator==(const Key&, const Key&) = default;
    };

    struct Entry {
        /// None when there is nothing to see.
        Texture* page = nullptr;
        uint16_t x = 0;
        uint16_t y = 0;
        uint16_t width = 0;
        uint16_t height = 0;
        /// Its top left corner, seen from the pen on the base line.
        int left = 0;
        int top = 0;
    };

    /// Hold the page before the next call.
    Entry get(const Key& key);
    /// Call it before a font is freed: fonts are known by their address, which the next one may get.
    void forget(const VectorFont* font);
    /// Grows when the graphics context was lost, and with it what was on the pages.
    unsigned losses() const { return _losses; }
    size_t count() const { return _entries.size(); }

private:
    struct Hash {
        size_t operator()(const Key& key) const;
    };
    /// A row of the newest page for pictures of one height.
    struct Shelf {
        int top;
        int height;
        int used;
    };

    void clear();
    Entry store(const GlyphMask& mask);
    Shelf& shelfFor(int width, int height);
    void addPage();

    std::unordered_map<Key, Entry, Hash> _entries;
    std::vector<Ref<Texture>> _pages;
    std::vector<Shelf> _shelves;
    unsigned _losses = 0;
};

} // namespace eng
