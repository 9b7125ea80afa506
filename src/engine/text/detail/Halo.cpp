/*
 * Computes the coverage of a glow from a glyph's outline and mask. around() widens the mask's
 * area, lets measureEdge() lower the squared distances edge by edge, takes the side of the outline
 * from the glyph's coverage and turns the signed distance into opacity. placeOfAlpha() inverts
 * blurredEdge() and so tells where a glow of a given strength reaches a given opacity.
 */
#include "engine/text/detail/Halo.h"

#include <algorithm>
#include <cmath>

namespace eng {
namespace {

/// A blurred edge is one half on the outline and falls to nothing along a parabola; the strength multiplies that. This
/// is where the product is `alpha`, as a part of the blur: 0 on the outline, 1 at the end, negative inside.
float placeOfAlpha(float alpha, float strength) {
    // For alpha 0.5 and strength 4 the edge is 0.125 and the place 1 - sqrt(0.25) = 0.5, halfway
    // out. The cap at 1 keeps the second root real when the strength is below alpha.
    const float edge = std::min(alpha / strength, 1.0f);
    return edge <= 0.5f ? 1 - std::sqrt(2 * edge) : std::sqrt(2 * (1 - edge)) - 1;
}

float blurredEdge(float place) {
    const float rest = std::max(0.0f, 1 - std::abs(place));
    return place >= 0 ? rest * rest / 2 : 1 - rest * rest / 2;
}

/// Lowers the squared distances of all pixels near the edge. Heights count `stretch` times.
void measureEdge(const GlyphEdge& edge, const GlyphMask& area, int marginX, int marginY, float stretch,
                 std::vector<float>& squares) {
    const auto cell = [](double position) { return static_cast<int>(std::floor(position)); };
    const int firstX = std::max(0, cell(std::min(edge.from.x, edge.to.x)) - marginX - area.left);
    const int lastX = std::min(area.width - 1, cell(std::max(edge.from.x, edge.to.x)) + marginX - area.left);
    const int firstY = std::max(0, cell(std::min(edge.from.y, edge.to.y)) - marginY - area.top);
    const int lastY = std::min(area.height - 1, cell(std::max(edge.from.y, edge.to.y)) + marginY - area.top);

    const float wayX = float(edge.to.x - edge.from.x);
    const float wayY = float(edge.to.y - edge.from.y) * stretch;
    // The lower bound avoids a division by zero for an edge without length, which is then measured
    // as a point.
    const float perLength = 1 / std::max(wayX * wayX + wayY * wayY, 1e-12f);
    const float startX = float(area.left + 0.5 - edge.from.x);
    for (int row = firstY; row <= lastY; ++row) {
        const float y = float(area.top + row + 0.5 - edge.from.y) * stretch;
        float* const line = squares.data() + row * area.width;
        for (int column = firstX; column <= lastX; ++column) {
            const float x = startX + float(column);
            // The pixel's centre is projected on the edge, 0 at its start and 1 at its end;
            // clamping this makes the ends round.
            const float along = (x * wayX + y * wayY) * perLength;
            const float nearest = along < 0 ? 0 : along > 1 ? 1 : along;
            const float offX = x - wayX * nearest;
            const float offY = y - wayY * nearest;
            const float square = offX * offX + offY * offY;
            line[column] = square < line[column] ? square : line[column];
        }
    }
}

float coverageAt(const GlyphMask& glyph, int x, int y) {
    const bool isInside = x >= 0 && y >= 0 && x < glyph.width && y < glyph.height;
    return isInside ? float(glyph.coverage[y * glyph.width + x]) / 255 : 0;
}

} // namespace

float Halo::solidReach() const {
    // Blur 3 at strength 4 adds 3 * 0.5 = 1.5. At strength 1 or less the half opaque place is not
    // outside the outline, so nothing is added.
    return grown + std::min(blurX, blurY) * std::max(0.0f, placeOfAlpha(0.5f, strength));
}

GlyphMask Halo::around(const GlyphShape& glyph) const {
    const GlyphMask& body = glyph.mask;
    if (body.coverage.empty())
        return {};
    // Without growth a blur of 3 gives a margin of 4 pixels on each side, so a glyph 10 wide gets
    // a halo 18 wide.
    const int marginX = static_cast<int>(std::ceil(grown + blurX + 0.5f));
    const int marginY = static_cast<int>(std::ceil(grown + blurY + 0.5f));
    GlyphMask halo{body.left - marginX, body.top - marginY, body.width + 2 * marginX, body.height + 2 * marginY};
    halo.coverage.resize(size_t(halo.width) * size_t(halo.height));

    constexpr float FAR = 1e9f;
    // Pixels that no edge comes near keep this distance: outside they end up clear, and deep
    // inside, where the sign is negative, opaque.
    std::vector<float> squares(halo.coverage.size(), FAR);
    for (const GlyphEdge& edge : glyph.edges)
        measureEdge(edge, halo, marginX, marginY, (grown + blurX) / (grown + blurY), squares);

    // A line ends where the glow would be half opaque, over the width of one pixel.
    const float lineEnd = blurX * placeOfAlpha(0.5f, strength);
    for (int row = 0, at = 0; row < halo.height; ++row) {
        for (int column = 0; column < halo.width; ++column, ++at) {
            const float covered = coverageAt(body, column - marginX, row - marginY);
            const float distance = (covered >= 0.5f ? -1.0f : 1.0f) * std::sqrt(squares[at]) - grown;
            // With a line end of 2, distance 1.5 gives 1, distance 2 gives 0.5 and distance 2.5
            // gives 0. Vertical distances were stretched to the horizontal scale, so blurX serves
            // both directions.
            const float alpha = strength >= LINE_STRENGTH ? std::max(covered, lineEnd - distance + 0.5f)
                                                          : strength * blurredEdge(distance / std::max(blurX, 1.0f));
            halo.coverage[at] = static_cast<uint8_t>(std::clamp(alpha, 0.0f, 1.0f) * 255 + 0.5f);
        }
    }
    return halo;
}

} // namespace eng
