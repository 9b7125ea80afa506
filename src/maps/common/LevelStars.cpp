#include "maps/common/LevelStars.h"

#include "assets/AssetStores.h"
#include "engine/display/Image.h"
#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"

namespace game {
namespace {

struct Placement {
    double x;
    double y;
    double rotation; ///< radians, so a star that comes in spins many times
    double scale;
};

constexpr int MOST_STARS = 3;
constexpr Placement ENTRANCE{0, -8, 0, 0.1};
constexpr double ENTRANCE_SECONDS = 1;

Placement placementOf(int index, double starWidth) {
    const Placement places[MOST_STARS] = {
        {0, 8, 120, 0.4}, {double(toInt32(starWidth / 2 * 0.9)), 1, 60, 0.47}, {starWidth, 4, 180, 0.56}};
    return places[index];
}

void put(Image& star, const Placement& place) {
    star.setPosition(place.x, place.y);
    star.setRotation(place.rotation);
    star.setScale(place.scale);
}

void bringIn(Image& star, const Placement& place, double delay) {
    put(star, ENTRANCE);
    star.setAlpha(0);
    const Ref<Tween> entrance = tween(&star, ENTRANCE_SECONDS, "easeOutBounce");
    entrance->to("alpha", 1)->to("x", place.x)->to("y", place.y)->to("rotation", place.rotation);
    entrance->to("scale", place.scale)->delay(delay)->owner(&star);
}

} // namespace

LevelStars::LevelStars() {
    setName("stars");
    setTouchable(false);
}

void LevelStars::draw(int stars, const AssetStores* assets, bool animate) {
    removeAll(true);
    _span = 0;
    for (int index = 0; assets && index < std::min(stars, MOST_STARS); ++index) {
        const Ref<Texture> texture = assets->getTexture("ProgressStarActive" + std::to_string(index + 1));
        if (!texture)
            continue;
        const auto star = make<Image>(texture);
        star->setName(std::to_string(index));
        star->setSmoothing(Smoothing::Trilinear);
        star->centerPivot();
        const Placement place = placementOf(index, texture->width());
        animate ? bringIn(*star, place, index + 1) : put(*star, place);
        add(star);
        _span = place.x;
    }
}

} // namespace game
