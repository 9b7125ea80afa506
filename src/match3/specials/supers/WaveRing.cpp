#include "match3/specials/supers/WaveRing.h"

#include <algorithm>

namespace game {

namespace {

/// The half of a ring that lies around one end of the pair, as seen from a ring of radius 1.
struct HalfRing {
    Direction straight[3];
    Direction corners[2];
    /// The four stretches between them: the side that each lies on, and the way in which it runs from the middle.
    struct Stretch {
        Direction side, run;
    } stretches[4];
};

constexpr Direction LEFT = NEAR_LEFT, RIGHT = NEAR_RIGHT, UP = NEAR_TOP, DOWN = NEAR_BOTTOM;

constexpr HalfRing LEFT_HALF{
    {DOWN, LEFT, UP}, {LEFT + DOWN, LEFT + UP}, {{DOWN, LEFT}, {LEFT, DOWN}, {LEFT, UP}, {UP, LEFT}}};
constexpr HalfRing RIGHT_HALF{
    {DOWN, RIGHT, UP}, {RIGHT + DOWN, RIGHT + UP}, {{DOWN, RIGHT}, {RIGHT, DOWN}, {RIGHT, UP}, {UP, RIGHT}}};
constexpr HalfRing UPPER_HALF{
    {LEFT, UP, RIGHT}, {LEFT + UP, RIGHT + UP}, {{LEFT, UP}, {UP, LEFT}, {UP, RIGHT}, {RIGHT, UP}}};
constexpr HalfRing LOWER_HALF{
    {LEFT, DOWN, RIGHT}, {LEFT + DOWN, RIGHT + DOWN}, {{LEFT, DOWN}, {DOWN, LEFT}, {DOWN, RIGHT}, {RIGHT, DOWN}}};

void addHalf(WaveRing& ring, const HalfRing& half, GridPoint end, int radius) {
    for (const Direction way : half.straight)
        ring.push_back({end + way * radius, way});
    for (const Direction way : half.corners)
        ring.push_back({end + way * radius, way});
    for (int step = 1; step < radius; ++step)
        for (const HalfRing::Stretch& stretch : half.stretches)
            ring.push_back({end + stretch.side * radius + stretch.run * step, stretch.side});
}

} // namespace

std::vector<WaveRing> waveRings(Slot first, Slot second) {
    if (!first || !second)
        return {};
    const GridPoint low = std::min(first, second).point(), high = std::max(first, second).point();
    const bool horizontal = low.x != high.x;
    const int count = std::max({high.x, high.y, FIELD_MAX_SIZE - low.x, FIELD_MAX_SIZE - low.y});

    std::vector<WaveRing> rings;
    for (int radius = 1; radius <= count; ++radius) {
        WaveRing& ring = rings.emplace_back();
        addHalf(ring, horizontal ? LEFT_HALF : UPPER_HALF, low, radius);
        addHalf(ring, horizontal ? RIGHT_HALF : LOWER_HALF, high, radius);
    }
    return rings;
}

} // namespace game
