/*
 * Turns the XML description of a font and its texture into glyph pictures, advances and kernings
 * for size 1. The constructor reads the measures of the line before the children, because
 * addGlyph() places a picture by the ascent. find() and kerning() afterwards only look up what was
 * stored then.
 */
#include "engine/text/detail/BitmapFont.h"

#include "engine/base/Log.h"
#include "engine/formats/FormatError.h"
#include "engine/formats/Numbers.h"
#include "engine/formats/Xml.h"

#include <algorithm>

namespace eng {
namespace {

/// No measure of a font is larger than a texture can be.
double measure(const XmlNode& node, std::string_view name, double fallback = 0) {
    return std::clamp<double>(node.numberAttr(name, fallback), -Bitmap::MAX_SIDE, Bitmap::MAX_SIDE);
}

} // namespace

BitmapFont::BitmapFont(Ref<Texture> texture, const XmlNode& description) : _texture(std::move(texture)) {
    const double size = measure(description, "size");
    const double line = measure(description, "line", size);
    // All later measures are divided by the size; a missing one reads as 0 and is refused here.
    if (description.name() != "font" || size < 1 || line <= 0)
        throw FormatError("A bitmap font needs a <font> with a size and a line height");
    _lineHeight = line / size;
    _ascent = measure(description, "base", line) / size;

    for (const XmlNode& node : description.children()) {
        if (node.name() == "glyph")
            addGlyph(node, size);
        else if (node.name() == "kern")
            _kernings[{toUint32(node.numberAttr("first")), toUint32(node.numberAttr("second"))}] =
                measure(node, "by") / size;
    }
}

void BitmapFont::addGlyph(const XmlNode& node, double size) {
    if (!node.hasAttr("code"))
        throw FormatError("A glyph of a bitmap font has no code");
    const Rect source{measure(node, "x"), measure(node, "y"), measure(node, "w"), measure(node, "h")};
    if (std::min({source.x, source.y, source.width, source.height}) < 0 || source.right() > _texture->width() ||
        source.bottom() > _texture->height()) {
        // Such a glyph is dropped and the font stays usable; find() then reports none, so a
        // fallback may supply the character.
        logWarning("The glyph " + node.attr("code") + " lies outside its font's texture");
        return;
    }
    // With size 32, base 24 and dy 8 the top is 8 / 32 - 24 / 32 = -0.5, above the base line.
    const Rect place{measure(node, "dx") / size, measure(node, "dy") / size - _ascent, source.width / size,
                     source.height / size};
    // A repeated code replaces the earlier picture.
    _pictures[toUint32(node.numberAttr("code"))] = {source, place, measure(node, "step", source.width) / size};
}

std::optional<Font::Glyph> BitmapFont::find(char32_t character) {
    const auto found = _pictures.find(character);
    if (found == _pictures.end())
        return std::nullopt;
    return Glyph{character, found->second.advance};
}

double BitmapFont::kerning(char32_t first, char32_t second) {
    const auto found = _kernings.find({first, second});
    return found == _kernings.end() ? 0 : found->second;
}

} // namespace eng
