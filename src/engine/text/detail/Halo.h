#pragma once

#include "engine/text/detail/GlyphMask.h"

namespace eng {

/// The form of a glow around a glyph, in pixels.
///
/// It is computed from each pixel's exact distance to the outline, not by blurring pixels: a strong glow then is a line
/// of even width with round corners and a smooth edge, and a weak one fades as a blurred edge would.
struct Halo {
    /// A glow of this strength is meant as a line around the letters, and hides them wholly.
    static constexpr float LINE_STRENGTH = 4;

    /// How far earlier glows of the same text have already thickened the glyph.
    float grown = 0;
    /// How far it reaches beyond that.
    float blurX = 1;
    float blurY = 1;
    float strength = 1;

    friend bool operator==(const Halo&, const Halo&) = default;

    /// How far out the halo is still half opaque; the next glow begins there.
    float solidReach() const;
    GlyphMask around(const GlyphShape& glyph) const;
};

} // namespace eng
