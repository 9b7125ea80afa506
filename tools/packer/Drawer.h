#pragma once

#include "packer/Art.h"

namespace packer {

class Cache;

/// Turns pictures into PNG files in the cache, for the packs and for every preview alike. A picture is known by its
/// finished SVG and its size: it is drawn again exactly when something changed that it is made from.
class Drawer {
public:
    Drawer(const Art& art, const Cache& cache) : _art(art), _cache(cache) {}

    /// The file of each picture. Draws the missing ones, on all cores.
    std::vector<Path> draw(const std::vector<Picture>& pictures);
    /// How many were missing so far.
    int drawn() const { return _drawn; }

private:
    Path placeOf(const Picture& picture) const;

    const Art& _art;
    const Cache& _cache;
    int _drawn = 0;
};

} // namespace packer
