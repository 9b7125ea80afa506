/*
 * Finds a font by name and a glyph by character, falling back as far as the built-in font. Bitmap
 * and vector fonts lie in separate maps, so one name may stand in both, and the bitmap font then
 * wins. Changes raise the revision, which tells holders of earlier results that these are stale.
 */
#include "engine/text/detail/FontSet.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"

namespace eng {

void FontSet::add(std::string name, std::unique_ptr<Font> font) {
    std::unique_ptr<Font>& place = (font->asBitmap() ? _bitmapFonts : _vectorFonts)[std::move(name)];
    // The cache knows fonts by address, so it must forget the old one before the assignment frees
    // it.
    if (place)
        _cache.forget(place->asVector());
    place = std::move(font);
    ++_revision;
}

void FontSet::setFallbacks(std::vector<std::string> names) {
    _fallbacks = std::move(names);
    ++_revision;
}

Font* FontSet::named(std::string_view name) const {
    for (const ByName* fonts : {&_bitmapFonts, &_vectorFonts}) {
        if (const auto found = fonts->find(name); found != fonts->end())
            return found->second.get();
    }
    return nullptr;
}

Font& FontSet::choose(const std::string& name, bool bold) {
    if (Font* font = bold ? named(name + " Bold") : nullptr)
        return *font;
    if (Font* font = named(name))
        return *font;
    // The set lets an unknown name be logged once, not at each lookup.
    if (!name.empty() && _missed.insert(name).second)
        logWarning("There is no font \"" + name + "\"; the built-in one stands in");
    return builtIn();
}

FontSet::Found FontSet::findGlyph(Font& chosen, char32_t character) {
    if (const auto glyph = chosen.find(character))
        return {&chosen, *glyph};
    for (const std::string& name : _fallbacks) {
        // Unknown fallback names are skipped silently.
        Font* font = named(name);
        if (const auto glyph = font ? font->find(character) : std::nullopt)
            return {font, *glyph};
    }
    VectorFont& last = builtIn();
    return {&last, last.find(character).value_or(last.glyph(VectorFont::MISSING_GLYPH))};
}

VectorFont& FontSet::builtIn() {
    if (!_builtIn)
        _builtIn = VectorFont::openBuiltIn();
    if (!_builtIn)
        throw Error("The built-in font cannot be read");
    return *_builtIn;
}

} // namespace eng
