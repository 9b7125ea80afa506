#pragma once

#include "engine/display/Filter.h"
#include "engine/display/detail/FilterCache.h"
#include "engine/graphics/Texture.h"
#include "engine/render/Painter.h"
#include "engine/text/detail/Halo.h"
#include "engine/text/detail/TextLayout.h"

#include <optional>
#include <span>
#include <vector>

namespace eng {

class BitmapFont;
class GlyphCache;

/// The quads of one laid-out text, kept from frame to frame: the outermost glow of all letters first, the letters last.
///
/// A text at rest is drawn from glyphs of exactly its size on the screen, pixel on pixel. While it grows or shrinks,
/// glyphs of a size near by are stretched, so that a tween does not fill the cache. While a text with glows fades, it
/// is drawn from one picture of the whole, or the glows would show through the letters.
class TextMesh {
public:
    struct Look {
        const TextLayout& layout;
        Color color;
        /// Glows and shadows, the innermost first.
        std::span<const Ref<Filter>> glows;
    };

    /// Call it when anything in the look has changed but the numbers of a glow.
    void invalidate() { _stale = true; }
    void draw(Painter& painter, const Look& look, GlyphCache& cache, Point shift);

private:
    /// The glyphs, or one glow of them; lengths in own coordinates.
    struct Coat {
        Argb color;
        Point offset;
        std::optional<Halo> halo;
    };
    /// Neighbouring patches from one texture.
    struct Run {
        Ref<Texture> texture;
        size_t count;
    };

    void chooseScale(double wanted);
    void build(const Look& look, GlyphCache& cache);
    void collectCoats(const Look& look);
    void addVectorGlyph(const TextLayout::Letter& letter, Point pen, double size, const Coat& coat, GlyphCache& cache);
    void addBitmapGlyph(const TextLayout::Letter& letter, Point pen, double size, const Coat& coat);
    void addPatch(Texture* texture, const Rect& place, const Rect& source, Argb color);
    Point snapped(Point shift, const Matrix& toPixels) const;
    void moveBy(Point shift);
    void drawRuns(Painter& painter, const std::vector<Patch>& patches) const;

    std::vector<Coat> _coats;
    std::vector<Patch> _patches;
    std::vector<Run> _runs;
    std::vector<Patch> _moved; ///< the patches as they are drawn
    std::optional<Point> _movedBy;
    std::optional<Layer> _merged; ///< only while it fades

    double _lastWanted = 0; ///< pixels for each unit at the last drawing
    double _scale = 0;      ///< the same, that the glyphs are chosen for
    double _glyphScale = 0; ///< less than that for a text too large for the cache
    std::int64_t _scaledInFrame = -1;
    bool _atRest = false;
    bool _stale = true;
    unsigned _glowChanges = 0;
    unsigned _cacheLosses = 0;
};

} // namespace eng
