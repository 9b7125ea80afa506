#pragma once

#include "packer/Bitmap.h"
#include "packer/Rect.h"

namespace packer {

/// Gathers pictures into one image, with the XML that tells the engine where they are. Transparent borders are cut
/// off, what is equal after that is stored once, and a picture that is scaled never shows anything of its neighbours.
class Atlas {
public:
    static constexpr int LONGEST_SIDE = 4096;
    /// The pixels at the edge of a region are repeated this far around it: tiles then meet without a seam, and the
    /// copy at half the size that smooth shrinking reads is clean too.
    static constexpr int PADDING = 2;

    struct Sheet {
        Bitmap image;
        std::string xml;
    };

    /// Changes with the code that builds atlases.
    static std::string version();

    explicit Atlas(std::string name) : _name(std::move(name)) {}

    /// Throws when the name is taken.
    void add(const std::string& name, const Bitmap& picture);
    /// Throws when the pictures do not fit.
    Sheet finish() const;

private:
    struct Region {
        std::string name;
        std::size_t cutout; ///< index
        Rect kept;          ///< the part of the picture that the cutout holds
        int fullWidth, fullHeight;
    };

    std::string describe(const std::vector<Rect>& places) const;

    std::string _name;
    std::vector<Region> _regions;
    std::vector<Bitmap> _cutouts; ///< each different one, with its padding
};

} // namespace packer
