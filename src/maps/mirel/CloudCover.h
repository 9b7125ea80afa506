#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <functional>
#include <optional>
#include <vector>

namespace eng {
class Quad;
}

namespace game {

class MirelWorldCloud;

/// The layer of Mirel's map that hides what lies beyond the window of locations: a strip of clouds on its upper edge,
/// and one on its lower. A world of one location has two more above, as far as the screen needs them.
class CloudCover : public Sprite {
public:
    /// The edges of the window, in the map's coordinates.
    struct Edges {
        double top = 0;
        double bottom = 0;
        bool nothingAbove = false; ///< the next location has no picture, so the strip must reach lower
        bool moreBelow = false;
    };

    /// `onSettled` comes when every strip is built or has failed.
    CloudCover(bool withSpareStrips, std::function<void()> onSettled);
    ~CloudCover() override;
    void dispose() override;

    /// Lays the strips out, and returns how far up the map may be scrolled: its upper limit, in screen pixels.
    double place(const Edges& edges, double mapScale);
    void updateComingSoon(int x);

protected:
    void made() override;

private:
    Ref<MirelWorldCloud> makeStrip();
    void onStripSettled();
    double stackSpareStrips(double upperLimit);
    void dropSpareStrips(size_t keep);

    Ref<Quad> _sky; ///< behind the upper strip, at the end of the world
    Ref<MirelWorldCloud> _upper;
    Ref<MirelWorldCloud> _lower;
    std::vector<Ref<MirelWorldCloud>> _spare; ///< from below; one that is not needed goes for good
    std::function<void()> _onSettled;
    int _loading = 0;
    bool _withSpareStrips;
};

} // namespace game
