#pragma once

#include "engine/render/detail/DrawList.h"

namespace eng {

class Damage;

/// What a draw list held when it was last shown. It keeps no texture alive.
class ShownList {
public:
    /// Takes the list's content over, and adds the places where that looks different.
    void update(const DrawList& list, Damage& damage);

private:
    /// What the quads of a batch have in common.
    struct Look {
        bool operator==(const Look&) const = default;

        const GpuTexture* texture;
        unsigned version; ///< of its pixels
        Blend blend;
        Smoothing smoothing;
        std::optional<Rect> clip;
    };
    struct Content {
        void take(const DrawList& list);

        std::vector<Corners> quads;
        std::vector<Look> looks;
        std::vector<int> lookOf; ///< for each quad
    };

    bool isSame(std::size_t before, std::size_t now) const;

    Content _before;
    Content _now;
};

} // namespace eng
