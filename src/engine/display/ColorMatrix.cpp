/*
 * Gathers colour adjustments in one matrix. Each adjustment builds a step of its own, and append
 * multiplies it onto the left of _rows, so that a later step works on the result of the earlier
 * ones.
 */
#include "engine/display/ColorMatrix.h"

#include "engine/base/Geometry.h"
#include "engine/display/detail/Properties.h"

namespace eng {

namespace {

constexpr double GREY[] = {0.299, 0.587, 0.114};
constexpr ColorMatrix::Rows UNCHANGED = {{{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}}};

/// Keeps the grey value of a colour and multiplies its distance from that grey.
ColorMatrix::Rows colorfulness(double factor) {
    // With factor 0.5 the red row becomes 0.6495, 0.2935, 0.057. Each row still sums to 1, so
    // greys stay as they are.
    ColorMatrix::Rows rows{};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            rows[row][column] = GREY[column] * (1 - factor) + UNCHANGED[row][column] * factor;
    return rows;
}

} // namespace

ColorMatrix::ColorMatrix() : Filter(Kind::ColorMatrix), _rows(UNCHANGED) {}

void ColorMatrix::reset() {
    _rows = UNCHANGED;
    changed();
}

void ColorMatrix::saturation(double amount) {
    if (acceptNumber(amount))
        append(colorfulness(1 + amount));
}

void ColorMatrix::brightness(double amount) {
    if (acceptNumber(amount))
        append({{{1, 0, 0, amount}, {0, 1, 0, amount}, {0, 0, 1, amount}}});
}

void ColorMatrix::hue(double amount) {
    if (!acceptNumber(amount))
        return;
    // A quarter turn from red toward green, of what is left of a colour without its grey value.
    constexpr double QUARTER_TURN[3][3] = {{-0.299, -0.587, 0.886}, {0.2884, 0.185, -0.4734}, {-0.701, 0.587, 0.114}};
    // At amount 0.5 the cosine is 0 and the sine 1, which leaves grey plus the full quarter turn.
    // The rows of QUARTER_TURN sum to 0, so greys do not change.
    Rows step = colorfulness(std::cos(amount * PI));
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            step[row][column] += QUARTER_TURN[row][column] * std::sin(amount * PI);
    append(step);
}

void ColorMatrix::tint(Color color) {
    Rows step = colorfulness(0);
    for (int row = 0; row < 3; ++row)
        for (double& factor : step[row])
            factor *= (color >> (16 - 8 * row) & 255) / 255.0;
    append(step);
}

void ColorMatrix::append(const Rows& step) {
    Rows product{};
    for (int row = 0; row < 3; ++row) {
        // The step's addend comes on top of the old addends, which the loop sends through the
        // step's factors in column 3.
        product[row][3] = step[row][3];
        for (int column = 0; column < 4; ++column)
            for (int i = 0; i < 3; ++i)
                product[row][column] += step[row][i] * _rows[i][column];
    }
    _rows = product;
    changed();
}

} // namespace eng
