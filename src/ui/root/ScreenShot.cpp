#include "ui/root/ScreenShot.h"

#include "core/log/Log.h"
#include "engine/display/Snapshot.h"
#include "engine/display/Stage.h"
#include "engine/formats/Numbers.h"

namespace game {
namespace {

constexpr double MAX_SIDE = Bitmap::MAX_SIDE;

/// The object is scaled about its parent's origin for the moment of the picture.
Bitmap photograph(DisplayObject& object, int width, int height, double scale) {
    if (scale == 1)
        return snapshot(&object, width, height, 0, 0, true, true);

    struct Restore {
        DisplayObject& object;
        Point place = object.position();
        Point scale{object.scaleX(), object.scaleY()};

        void apply(double factor) const {
            object.setPosition(place.x * factor, place.y * factor);
            object.setScaleX(scale.x * factor);
            object.setScaleY(scale.y * factor);
        }
        ~Restore() { apply(1); }
    } const original{object};
    original.apply(scale);
    return snapshot(&object, width, height, 0, 0, true, true);
}

} // namespace

Ref<Image> ScreenShot::getBlurScreenShot(DisplayObject& object, double width, double height, double scale) {
    const auto side = [scale](double asked, double ofStage) {
        return toInt32(toInt32(asked) ? asked : ofStage) * scale;
    };
    double w = side(width, stage().width());
    double h = side(height, stage().height());
    Log::add("[ScreenShot]::Make Screenshot:", w, "x", h);

    const double k = w > MAX_SIDE || h > MAX_SIDE ? std::min(MAX_SIDE / w, MAX_SIDE / h) : 1;
    w = std::min(w * k, MAX_SIDE);
    h = std::min(h * k, MAX_SIDE);
    Log::add("[ScreenShot]::Make Screenshot 2 :", w, "x", h, concat("k =", k));

    Ref<Texture> texture;
    try {
        texture = make<Texture>(photograph(object, toInt32(w), toInt32(h), scale * k));
    } catch (const std::exception& error) {
        Log::e("[ScreenShot]::getBlurScreenShot", error);
        texture = makeTexture(10, 10, 0xFFFFFFFF);
    }
    const auto image = make<Image>(texture);
    image->setScale(1 / k);
    image->setBlend(Blend::None);
    return image;
}

} // namespace game
