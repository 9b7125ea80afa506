#pragma once

#include "engine/display/Filter.h"
#include "engine/graphics/Color.h"

#include <array>

namespace eng {

/// Changes colours and leaves alpha as it is. The steps add up in the order of the calls; the result is cut to the
/// range of a colour only at the end.
class ColorMatrix : public Filter {
public:
    /// One row each for red, green and blue: the factors of red, green and blue, and an addend. Colours run 0..1.
    using Rows = std::array<std::array<double, 4>, 3>;

    ColorMatrix();

    void reset();
    /// −1 is grey, 0 leaves as it is.
    void saturation(double amount);
    /// Adds `amount` × 255 to each channel.
    void brightness(double amount);
    /// −1..1 turns by −180°..180°.
    void hue(double amount);
    /// The grey value × `color`.
    void tint(Color color);

    const Rows& rows() const { return _rows; }

private:
    void append(const Rows& step);

    Rows _rows;
};

} // namespace eng
