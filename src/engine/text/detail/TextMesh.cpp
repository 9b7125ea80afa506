#include "engine/text/detail/TextMesh.h"

#include "engine/display/Glow.h"
#include "engine/formats/Numbers.h"
#include "engine/text/detail/BitmapFont.h"
#include "engine/text/detail/GlyphCache.h"
#include "engine/text/detail/VectorFont.h"
#include "engine/time/Engine.h"

#include <algorithm>
#include <cmath>

namespace eng {
namespace {

// In pixels. Larger texts and glows are stretched from these.
constexpr double MAX_GLYPH_SIZE = 320;
constexpr double MAX_GLOW_REACH = 96;
/// Smaller letters would be spaced unevenly on whole pixels, so they stand on thirds of one.
constexpr double FINE_SPACING_BELOW = 32;
constexpr double FINE_STEPS = 3;
/// How far glyphs are stretched and squeezed before others are taken.
constexpr double MOST_STRETCH = 1.1;
constexpr double MOST_SQUEEZE = 0.5;

/// Sizes that differ by less than an eighth of a pixel share their glyphs.
float coarse(double pixels) {
    return static_cast<float>(roundHalfUp(pixels * 8) / 8);
}

bool isNear(double a, double b) {
    return std::abs(a - b) <= 1e-5 * std::abs(b);
}

unsigned changesOf(std::span<const Ref<Filter>> filters) {
    unsigned changes = 0;
    for (const Ref<Filter>& filter : filters)
        changes += filter->revision() + filter->disposed();
    return changes;
}

} // namespace

void TextMesh::draw(Painter& painter, const Look& look, GlyphCache& cache, Point shift) {
    const Matrix m = painter.toPixels();
    const double wanted = std::sqrt(std::max(m.a * m.a + m.b * m.b, m.c * m.c + m.d * m.d));
    if (!(wanted > 0) || std::isinf(wanted))
        return;
    chooseScale(wanted);
    if (_stale || _glowChanges != changesOf(look.glows) || _cacheLosses != cache.losses())
        build(look, cache);

    if (painter.fades() && !look.glows.empty()) {
        if (!_merged)
            _merged = painter.merge([this](Painter& whole) { drawRuns(whole, _patches); }, _glyphScale);
        return painter.draw(*_merged, snapped(shift, m));
    }
    _merged.reset();
    moveBy(snapped(shift, m));
    drawRuns(painter, _moved);
}

void TextMesh::drawRuns(Painter& painter, const std::vector<Patch>& patches) const {
    const Patch* next = patches.data();
    for (const Run& run : _runs) {
        painter.draw(*run.texture, std::span(next, run.count));
        next += run.count;
    }
}

void TextMesh::chooseScale(double wanted) {
    // Frames are counted, not drawings: a capture or a snapshot draws a text twice in one frame.
    if (_lastWanted != 0 && !isNear(wanted, _lastWanted))
        _scaledInFrame = engine().frameCount();
    _lastWanted = wanted;
    const bool rests = _scaledInFrame != engine().frameCount();
    const bool serves =
        rests ? _atRest && isNear(wanted, _scale) : wanted <= _scale * MOST_STRETCH && wanted >= _scale * MOST_SQUEEZE;
    if (serves)
        return;
    _scale = rests ? wanted : std::exp2(std::ceil(std::log2(wanted / MOST_STRETCH)));
    _atRest = rests;
    _stale = true;
}

void TextMesh::build(const Look& look, GlyphCache& cache) {
    _stale = false;
    _glowChanges = changesOf(look.glows);
    _cacheLosses = cache.losses();
    _patches.clear();
    _runs.clear();
    _movedBy.reset();
    _merged.reset();

    const TextLayout& layout = look.layout;
    collectCoats(look);
    _glyphScale = std::min(_scale, MAX_GLYPH_SIZE / layout.size());
    for (const Coat& coat : _coats) {
        if (const auto& halo = coat.halo)
            _glyphScale = std::min(_glyphScale, MAX_GLOW_REACH / (halo->grown + std::max(halo->blurX, halo->blurY)));
    }

    for (auto coat = _coats.rbegin(); coat != _coats.rend(); ++coat) {
        for (const TextLayout::Line& line : layout.lines()) {
            for (size_t index = line.begin; index < line.end; ++index) {
                const TextLayout::Letter& letter = layout.letters()[index];
                const Point pen = Point{letter.x, line.top + layout.ascent()} + coat->offset;
                if (letter.font && letter.font->asVector())
                    addVectorGlyph(letter, pen, layout.size(), *coat, cache);
                else if (letter.font)
                    addBitmapGlyph(letter, pen, layout.size(), *coat);
            }
        }
    }
}

/// From the front to the back.
void TextMesh::collectCoats(const Look& look) {
    constexpr double LARGEST = 1e4;
    _coats.assign(1, {withAlpha(look.color, 1)});
    float grown = 0;
    for (const Ref<Filter>& filter : look.glows) {
        const Glow& glow = static_cast<const Glow&>(*filter);
        if (glow.disposed() || glow.alpha() <= 0 || glow.strength() <= 0)
            continue;
        const auto reach = [&](double blur) {
            return float(std::min(std::max(1.0, blur) / glow.resolution(), LARGEST));
        };
        const Halo halo{grown, reach(glow.blurX()), reach(glow.blurY()), float(std::min(glow.strength(), LARGEST))};
        _coats.push_back({withAlpha(glow.color(), glow.alpha()), glow.offset(), halo});
        if (glow.offset() == Point{})
            grown = halo.solidReach();
    }
    // A line in the text's own colour only makes the letters plump, and leaves nothing of them to draw.
    if (_coats.size() > 1 && _coats[1].color == _coats[0].color && _coats[1].offset == Point{} &&
        _coats[1].halo->strength >= Halo::LINE_STRENGTH)
        _coats.erase(_coats.begin());
}

void TextMesh::addVectorGlyph(const TextLayout::Letter& letter, Point pen, double size, const Coat& coat,
                              GlyphCache& cache) {
    const double scale = _glyphScale;
    GlyphCache::Key key{letter.font->asVector(), letter.glyph, coarse(size * scale)};
    if (const auto& halo = coat.halo) {
        const auto blur = [&](float reach) { return coarse(std::max(reach * scale, 0.125)); };
        key.halo = {coarse(halo->grown * scale), blur(halo->blurX), blur(halo->blurY), halo->strength};
    }
    Point pixel = pen * scale;
    if (_atRest) {
        const double steps = key.size < FINE_SPACING_BELOW ? FINE_STEPS : 1;
        const double step = roundHalfUp(pixel.x * steps);
        pixel = {std::floor(step / steps), roundHalfUp(pixel.y)};
        key.shift = float((step - pixel.x * steps) / steps);
    }

    const GlyphCache::Entry entry = cache.get(key);
    const Rect source{double(entry.x), double(entry.y), double(entry.width), double(entry.height)};
    const Rect place{(pixel.x + entry.left) / scale, (pixel.y + entry.top) / scale, source.width / scale,
                     source.height / scale};
    addPatch(entry.page, place, source, coat.color);
}

void TextMesh::addBitmapGlyph(const TextLayout::Letter& letter, Point pen, double size, const Coat& coat) {
    const BitmapFont& font = *letter.font->asBitmap();
    const BitmapFont::Picture& picture = font.picture(letter.glyph);
    const auto stamp = [&](Point at) {
        const Rect& place = picture.place;
        addPatch(font.texture(),
                 {at.x + place.x * size, at.y + place.y * size, place.width * size, place.height * size},
                 picture.source, coat.color);
    };
    stamp(pen);
    // A picture has no outline to measure from: its glow is a ring of copies.
    constexpr int COPIES = 12;
    const double reach = coat.halo ? coat.halo->solidReach() : 0;
    for (int copy = 0; copy < COPIES && reach > 0; ++copy)
        stamp(pen + Point{std::cos(2 * PI * copy / COPIES), std::sin(2 * PI * copy / COPIES)} * reach);
}

void TextMesh::addPatch(Texture* texture, const Rect& place, const Rect& source, Argb color) {
    if (!texture || source.empty())
        return;
    if (_runs.empty() || _runs.back().texture != texture)
        _runs.push_back({texture, 0});
    ++_runs.back().count;
    _patches.push_back({float(place.x), float(place.y), float(place.right()), float(place.bottom()), uint16_t(source.x),
                        uint16_t(source.y), uint16_t(source.width), uint16_t(source.height), color});
}

/// The shift nearest to the wished one that puts the glyphs' pixels on those of the screen.
Point TextMesh::snapped(Point shift, const Matrix& m) const {
    if (!_atRest || m.b != 0 || m.c != 0 || !isNear(std::abs(m.a), _glyphScale) || !isNear(std::abs(m.d), _glyphScale))
        return shift;
    const Point origin = m.apply(shift);
    return shift + Point{(roundHalfUp(origin.x) - origin.x) / m.a, (roundHalfUp(origin.y) - origin.y) / m.d};
}

void TextMesh::moveBy(Point shift) {
    if (_movedBy == shift)
        return;
    _movedBy = shift;
    _moved = _patches;
    for (Patch& patch : _moved) {
        patch.left += float(shift.x);
        patch.right += float(shift.x);
        patch.top += float(shift.y);
        patch.bottom += float(shift.y);
    }
}

} // namespace eng
