#pragma once

#include "engine/base/Bytes.h"
#include "engine/text/detail/Font.h"
#include "engine/text/detail/GlyphMask.h"
#include "engine/text/detail/KerningPairs.h"

#include <memory>
#include <unordered_map>

struct FT_FaceRec_;
struct FT_LibraryRec_;

namespace eng {

/// A TrueType or OpenType font, read by FreeType.
class VectorFont : public Font {
public:
    /// The glyph that stands for what a font lacks.
    static constexpr uint32_t MISSING_GLYPH = 0;
    /// A glyph that would be wider or higher is left out: only a damaged font has one.
    static constexpr int MAX_GLYPH_PIXELS = 768;

    /// None when the file is no usable font.
    static std::unique_ptr<VectorFont> open(Bytes file);
    /// The font that is compiled in.
    static std::unique_ptr<VectorFont> openBuiltIn();

    VectorFont() = default;
    VectorFont(const VectorFont&) = delete;
    VectorFont& operator=(const VectorFont&) = delete;
    ~VectorFont() override;

    std::optional<Glyph> find(char32_t character) override;
    double kerning(char32_t first, char32_t second) override;
    VectorFont* asVector() override { return this; }
    Glyph glyph(uint32_t index);

    /// The glyph at a font size in pixels, moved to the right by a part of a pixel.
    GlyphShape shape(uint32_t index, double size, double shift);

private:
    bool read(ByteView file);

    Bytes _file;
    FT_LibraryRec_* _library = nullptr;
    FT_FaceRec_* _face = nullptr;
    double _unitsPerEm = 1;
    std::optional<KerningPairs> _kerning;
    std::unordered_map<char32_t, std::optional<Glyph>> _found;
};

} // namespace eng
