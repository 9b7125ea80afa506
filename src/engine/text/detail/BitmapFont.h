#pragma once

#include "engine/graphics/Texture.h"
#include "engine/text/detail/Font.h"

#include <map>
#include <unordered_map>

namespace eng {

class XmlNode;

/// A font whose glyphs are pictures in one texture. The index of a glyph is its character.
class BitmapFont : public Font {
public:
    struct Picture {
        /// In the texture.
        Rect source;
        /// At size 1, seen from the pen on the base line.
        Rect place;
        double advance = 0;
    };

    /// Throws `FormatError` when the description is malformed.
    BitmapFont(Ref<Texture> texture, const XmlNode& description);

    std::optional<Glyph> find(char32_t character) override;
    double kerning(char32_t first, char32_t second) override;
    BitmapFont* asBitmap() override { return this; }

    Texture* texture() const { return _texture; }
    const Picture& picture(uint32_t index) const { return _pictures.at(index); }

private:
    void addGlyph(const XmlNode& node, double size);

    Ref<Texture> _texture;
    std::unordered_map<uint32_t, Picture> _pictures;
    std::map<std::pair<uint32_t, uint32_t>, double> _kernings;
};

} // namespace eng
