#pragma once

#include "engine/render/detail/DrawList.h"

namespace eng {

/// What a draw list held when it was last shown. It keeps no texture alive.
class ShownList {
public:
    /// Takes the list's content over. False when that is what it held already.
    bool update(const DrawList& list);

private:
    struct Draw {
        bool operator==(const Draw&) const = default;

        const GpuTexture* texture;
        Blend blend;
        Smoothing smoothing;
        std::optional<Rect> clip;
        int first;
    };

    std::vector<Corners> _quads;
    std::vector<Draw> _draws;
};

} // namespace eng
