#pragma once

#include "engine/display/Image.h"
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/render/Screen.h"
#include "kit/EngineTest.h"

/// A small offscreen stage, and short ways to put things on it and to look at it.
class Canvas : public kit::PictureTest {
protected:
    static constexpr eng::Color RED = 0xFF0000, GREEN = 0x00FF00, BLUE = 0x0000FF, BLACK = 0;

    explicit Canvas(double scale = 1) : PictureTest(200, 200, scale) {}

    template <class T>
    static eng::Ref<T> put(eng::Ref<T> object, eng::Point place = {}, eng::Sprite* parent = &eng::stage()) {
        object->setPosition(place);
        parent->add(object);
        return object;
    }

    static eng::Ref<eng::Quad> quad(eng::Rect area, eng::Color color, eng::Sprite* parent = &eng::stage()) {
        return put(eng::make<eng::Quad>(area.width, area.height, color), {area.x, area.y}, parent);
    }

    /// 20 × 20: red on the left, green on the right.
    static eng::Bitmap halves() {
        eng::Bitmap bitmap(20, 20, 0xFF000000 | RED);
        bitmap.fillRect({10, 0, 10, 20}, 0xFF000000 | GREEN);
        return bitmap;
    }

    static eng::Color at(int x, int y) { return eng::stage().capture().pixel(x, y) & eng::WHITE; }
};

/// Rasterisers round differently.
MATCHER_P(Resembles, color, "") {
    *result_listener << "which is " << std::hex << arg;
    for (const int shift : {0, 8, 16, 24})
        if (std::abs(static_cast<int>(arg >> shift & 255) - static_cast<int>(color >> shift & 255)) > 2)
            return false;
    return true;
}
