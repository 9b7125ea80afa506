#include "match3/specials/supers/SuperEffects.h"

#include "assets/TesselAssets.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/Cell.h"
#include "match3/board/fruit/Fruit.h"
#include "ui/effects/ScreenShaker.h"

namespace game {

void SuperEffects::show(DisplayObject* picture, Point at) {
    picture->setPosition(at);
    Fruit::animationLayer()->add(picture);
}

void SuperEffects::showBehind(DisplayObject* picture, Point at) {
    picture->setPosition(at);
    Fruit::animationBackLayer()->add(picture);
}

Ref<DisplayObject> SuperEffects::centeredImage(std::string_view name) {
    const Ref<Image> image = TesselAssets::instance().getSkin(name);
    if (image)
        image->centerPivot();
    return image;
}

Tween* SuperEffects::fadeAway(DisplayObject& picture, double seconds, std::string_view curve) {
    return tween(&picture, seconds, curve)->to("alpha", 0)->onDone([&picture] { picture.dispose(); })->owner(&picture);
}

void SuperEffects::shake(Point at, double power) {
    ScreenShaker::getInstance().shake(Fruit::animationLayer()->toGlobal(at), power);
}

void SuperEffects::push(Fruit& fruit, Direction way, double pixels, double seconds) {
    fruit.setPivot(-way.x * pixels, -way.y * pixels);
    // Not a tween of the element: whoever ends those would leave it out of place.
    const auto slide = tween(nullptr, seconds);
    slide->onUpdate([&fruit, way, pixels, slide = slide.get()] {
        const double left = pixels * (slide->progress() - 1);
        fruit.setPivot(way.x * left, way.y * left);
    });
    slide->owner(&fruit);
}

bool SuperEffects::isPushed(const Fruit& fruit) {
    return fruit.pivotX() != 0 || fruit.pivotY() != 0;
}

} // namespace game
