#pragma once

#include "engine/text/detail/BitmapFont.h"
#include "engine/text/detail/GlyphCache.h"
#include "engine/text/detail/VectorFont.h"

#include <map>
#include <set>
#include <string>

namespace eng {

/// The inside of `fonts()`: which font a name means and which one has a character.
class FontSet {
public:
    struct Found {
        Font* font;
        Font::Glyph glyph;
    };

    // Every change ends the life of what the lookups gave before, and raises the revision.
    void add(std::string name, std::unique_ptr<Font> font);
    void setFallbacks(std::vector<std::string> names);
    unsigned revision() const { return _revision; }

    // Lookups.
    /// None for an unknown name.
    Font* named(std::string_view name) const;
    /// The built-in font for an unknown name; an empty name asks for it.
    Font& choose(const std::string& name, bool bold);
    Found findGlyph(Font& chosen, char32_t character);

    GlyphCache& cache() { return _cache; }

private:
    using ByName = std::map<std::string, std::unique_ptr<Font>, std::less<>>;

    VectorFont& builtIn();

    ByName _bitmapFonts;
    ByName _vectorFonts;
    std::unique_ptr<VectorFont> _builtIn;
    std::vector<std::string> _fallbacks;
    std::set<std::string> _missed;
    GlyphCache _cache;
    unsigned _revision = 0;
};

} // namespace eng
