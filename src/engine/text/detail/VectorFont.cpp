#include "engine/text/detail/VectorFont.h"

#include "engine/text/detail/BuiltInFont.h"

#include <ft2build.h>
#include FT_ADVANCES_H
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <cmath>

namespace eng {
namespace {

/// FreeType counts outlines in 64ths of a pixel.
constexpr double SUBPIXELS = 64;
/// How far, in pixels, the straight pieces may stray from a curve.
constexpr double FLATNESS = 0.04;

/// Turns the curves of an outline into straight edges.
class Flattener {
public:
    static std::vector<GlyphEdge> edgesOf(FT_Outline& outline) {
        static constexpr FT_Outline_Funcs STEPS = {moveTo, lineTo, conicTo, cubicTo, 0, 0};
        Flattener flattener;
        FT_Outline_Decompose(&outline, &STEPS, &flattener);
        return std::move(flattener._edges);
    }

private:
    static Flattener& of(void* user) { return *static_cast<Flattener*>(user); }
    static Point point(const FT_Vector* v) { return {double(v->x) / SUBPIXELS, -double(v->y) / SUBPIXELS}; }
    static Point between(Point a, Point b, double t) { return a + (b - a) * t; }

    static int moveTo(const FT_Vector* to, void* user) {
        of(user)._pen = point(to);
        return 0;
    }

    static int lineTo(const FT_Vector* to, void* user) {
        of(user).line(point(to));
        return 0;
    }

    static int conicTo(const FT_Vector* control, const FT_Vector* to, void* user) {
        const Point middle = point(control);
        of(user).curve(between(of(user)._pen, middle, 2.0 / 3), between(point(to), middle, 2.0 / 3), point(to));
        return 0;
    }

    static int cubicTo(const FT_Vector* first, const FT_Vector* second, const FT_Vector* to, void* user) {
        of(user).curve(point(first), point(second), point(to));
        return 0;
    }

    void line(Point to) {
        _edges.push_back({_pen, to});
        _pen = to;
    }

    void curve(Point b, Point c, Point d) {
        const Point a = _pen;
        const double bend = std::max((a - b * 2 + c).length(), (b - c * 2 + d).length());
        const int pieces = 1 + static_cast<int>(std::sqrt(0.75 * bend / FLATNESS));
        for (int i = 1; i <= pieces; ++i) {
            const double t = double(i) / pieces;
            const Point middle = between(b, c, t);
            line(between(between(between(a, b, t), middle, t), between(middle, between(c, d, t), t), t));
        }
    }

    Point _pen;
    std::vector<GlyphEdge> _edges;
};

/// From font units to 64ths of a pixel. False for a glyph that reaches absurdly far.
bool scaleOutline(FT_Outline& outline, double factor, double shift) {
    for (FT_Vector& point : std::span(outline.points, size_t(outline.n_points))) {
        const double x = double(point.x) * factor + shift;
        const double y = double(point.y) * factor;
        if (std::max(std::abs(x), std::abs(y)) > VectorFont::MAX_GLYPH_PIXELS)
            return false;
        point = {std::lround(x * SUBPIXELS), std::lround(y * SUBPIXELS)};
    }
    return true;
}

GlyphMask fill(FT_Library library, FT_Outline& outline) {
    FT_BBox box;
    FT_Outline_Get_CBox(&outline, &box);
    const auto down = [](FT_Pos position) { return static_cast<int>(position >> 6); };
    const auto up = [](FT_Pos position) { return static_cast<int>((position + 63) >> 6); };
    GlyphMask mask{down(box.xMin), -up(box.yMax), up(box.xMax) - down(box.xMin), up(box.yMax) - down(box.yMin)};
    if (std::min(mask.width, mask.height) <= 0 || std::max(mask.width, mask.height) > VectorFont::MAX_GLYPH_PIXELS)
        return {};

    mask.coverage.resize(size_t(mask.width) * size_t(mask.height));
    FT_Bitmap target{};
    target.rows = unsigned(mask.height);
    target.width = unsigned(mask.width);
    target.pitch = mask.width;
    target.buffer = mask.coverage.data();
    target.num_grays = 256;
    target.pixel_mode = FT_PIXEL_MODE_GRAY;
    FT_Outline_Translate(&outline, -mask.left * 64, -down(box.yMin) * 64);
    return FT_Outline_Get_Bitmap(library, &outline, &target) ? GlyphMask() : std::move(mask);
}

} // namespace

std::unique_ptr<VectorFont> VectorFont::open(Bytes file) {
    auto font = std::make_unique<VectorFont>();
    font->_file = std::move(file);
    return font->read(font->_file) ? std::move(font) : nullptr;
}

std::unique_ptr<VectorFont> VectorFont::openBuiltIn() {
    auto font = std::make_unique<VectorFont>();
    return font->read(builtInFontFile()) ? std::move(font) : nullptr;
}

VectorFont::~VectorFont() {
    if (_library)
        FT_Done_FreeType(_library);
}

bool VectorFont::read(ByteView file) {
    if (file.empty() || FT_Init_FreeType(&_library) ||
        FT_New_Memory_Face(_library, file.data(), FT_Long(file.size()), 0, &_face))
        return false;
    if (!FT_IS_SCALABLE(_face) || _face->units_per_EM == 0 || _face->ascender <= _face->descender)
        return false;
    _kerning.emplace(file);
    _unitsPerEm = _face->units_per_EM;
    _ascent = _face->ascender / _unitsPerEm;
    _lineHeight = (_face->ascender - _face->descender) / _unitsPerEm;
    return true;
}

std::optional<Font::Glyph> VectorFont::find(char32_t character) {
    const auto [place, isNew] = _found.try_emplace(character);
    if (isNew) {
        if (const uint32_t index = FT_Get_Char_Index(_face, character); index != MISSING_GLYPH)
            place->second = glyph(index);
    }
    return place->second;
}

Font::Glyph VectorFont::glyph(uint32_t index) {
    FT_Fixed advance = 0;
    FT_Get_Advance(_face, index, FT_LOAD_NO_SCALE, &advance);
    return {index, double(advance) / _unitsPerEm};
}

double VectorFont::kerning(char32_t first, char32_t second) {
    return _kerning->between(first, second) / _unitsPerEm;
}

GlyphShape VectorFont::shape(uint32_t index, double size, double shift) {
    if (FT_Load_Glyph(_face, index, FT_LOAD_NO_SCALE) || _face->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
        return {};
    FT_Outline& outline = _face->glyph->outline;
    if (!scaleOutline(outline, size / _unitsPerEm, shift))
        return {};
    GlyphShape shape;
    shape.edges = Flattener::edgesOf(outline);
    shape.mask = fill(_library, outline);
    return shape;
}

} // namespace eng
