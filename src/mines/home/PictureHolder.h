#pragma once

#include "core/Prelude.h"
#include "engine/display/Image.h"
#include "engine/display/Sprite.h"

#include <limits>

namespace game {

/// How a picture lies in its holder: as large as it fits, in the middle.
struct PictureFit {
    double margin = 0; ///< less height than the holder has
    double drop = 0;   ///< below the middle
    double maxScale = std::numeric_limits<double>::infinity();
};

/// A layout's place for one picture. Its first child is the layout's, stays, and gives its size.
class PictureHolder {
public:
    explicit PictureHolder(Sprite& place) : _place(place) {}

    Rect room() const { return _place.at(0)->bounds(); }
    void clear() const;
    /// In place of the one before. The picture takes no touches.
    Image& show(Ref<Texture> texture, const PictureFit& fit = {}) const;
    /// The same at a given scale.
    Image& showScaled(Ref<Texture> texture, double scale) const;

private:
    Sprite& _place;
};

} // namespace game
