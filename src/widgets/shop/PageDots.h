#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <vector>

namespace game {

/// A dot for each page of a list, in the middle of a layout's place: a column in a tall one, a row in a wide one.
class PageDots {
public:
    PageDots() = default;
    /// Without a place it shows nothing.
    explicit PageDots(DisplayObject* place);

    /// A single page gets no dot.
    void show(int pages, int current);
    void select(int current);

private:
    Ref<Sprite> _place;
    Point _room; ///< the size of the empty place
    std::vector<Ref<DisplayObject>> _lit;
};

} // namespace game
