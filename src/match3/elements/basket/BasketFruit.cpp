/*
 * Plays fruits dropping into a basket with two pictures of the same fruit. The first drop makes
 * _first visible for good, so later drops all restart _second from above. The callback waits in
 * _onLanded until the fade-in of a drop ends.
 */
#include "match3/elements/basket/BasketFruit.h"

#include "core/log/Log.h"
#include "engine/display/Image.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/fruit/Fruit.h"

namespace game {

namespace {

constexpr double DROP_HEIGHT = CELL_WIDTH;
// A hundredth of a second shorter than the fade, so the fruit is at rest when the end of the fade
// reports the landing.
constexpr double FALL_TIME = BasketFruit::DELAY_ADD_FRUIT - 0.01;
constexpr double FRUIT_SCALE = 0.7; ///< so that it fits the opening

} // namespace

BasketFruit::BasketFruit(int color, double restingPlace) : _color(color), _restingPlace(restingPlace) {
    if (!isColor(color))
        Log::e("Error. not set color in BasketFruit!\n\n");
    if (restingPlace == 0)
        Log::e("Error. not set count in BasketFruit!\n\n");
}

void BasketFruit::made() {
    Sprite::made();
    _first = addPicture();
    _second = addPicture();
}

void BasketFruit::dispose() {
    // The callback can own a task that in turn owns this layer; clearing it breaks that circle.
    _onLanded = {};
    Sprite::dispose();
}

Ref<Sprite> BasketFruit::addPicture() {
    const auto picture = make<Sprite>();
    if (const Ref<Image> icon = Fruit::getStaticIcon(_color)) {
        icon->centerPivot();
        icon->setScale(FRUIT_SCALE);
        picture->add(icon);
    }
    picture->setY(_restingPlace);
    picture->setVisible(false);
    add(picture);
    return picture;
}

void BasketFruit::addFruit(std::function<void()> onLanded) {
    if (disposed())
        return;
    _onLanded = std::move(onLanded);
    drop(_first->visible() ? _second : _first);
}

void BasketFruit::drop(Sprite* fruit) {
    const auto land = [this] {
        // Emptied before the call, so that a callback which adds another fruit does not lose the
        // one it has just set.
        if (const auto onLanded = std::exchange(_onLanded, {}))
            onLanded();
    };
    // The second picture may still be falling from the drop before. Its landing goes with its
    // tweens.
    scheduler().removeTweens(fruit);
    fruit->setVisible(true);
    fruit->setAlpha(0);
    fruit->setY(_restingPlace - DROP_HEIGHT);
    tween(fruit, FALL_TIME, "easeOutBounce")->to("y", _restingPlace)->owner(this);
    tween(fruit, DELAY_ADD_FRUIT, "easeOut")->to("alpha", 1)->onDone(land)->owner(this);
}

} // namespace game
