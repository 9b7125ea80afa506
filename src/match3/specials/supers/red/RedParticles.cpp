#include "match3/specials/supers/red/RedParticles.h"

#include "assets/TesselAssets.h"
#include "engine/base/Random.h"
#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"
#include "match3/specials/supers/SuperEffects.h"
#include "ui/effects/SafeBlendMode.h"

#include <cmath>

namespace game {

namespace {

// A flight takes a share of its base time, and some more for its length.
constexpr double KOEF_TIME_DELAY = 0.6;
constexpr double KOEF_TIME_DISTANCE = 0.4; ///< seconds for 1000 pixels
constexpr double DELAY_DROPLET_MOVE = 0.2, DELAY_PARTICLE_MOVE = 0.4, DELAY_LIGHTING = 0.2;
constexpr int MAX_SCATTER = 8; ///< pixels

double flightTime(double baseTime, double pixels) {
    return baseTime * KOEF_TIME_DELAY + pixels / 1000 * KOEF_TIME_DISTANCE;
}

/// `share` of the first point and the rest of the second.
Point mix(Point first, Point second, double share) {
    return first * share + second * (1 - share);
}

Point scatter() {
    const int length = toInt32((MAX_SCATTER + 1) * effectRandom());
    const Direction way = NEAR_ORTHOGONAL[toInt32(4 * effectRandom())];
    return Point{1.0 * way.x, 1.0 * way.y} * length;
}

} // namespace

/// A picture that the art lacks is a dot, which flies and reports like any other.
Ref<DisplayObject> Particle::getImage(Point at) {
    const Ref<DisplayObject> image = TesselAssets::instance().getImage(_textureId);
    image->centerPivot();
    image->setPosition(at);
    add(image);
    return image;
}

void Particle::drift(DisplayObject& image, Point to, double seconds, double fromScale, double toScale) {
    image.setBlend(SafeBlendMode::ADD);
    image.setScale(fromScale);
    const auto flight = tween(&image, flightTime(seconds, toInt32((to - image.position()).length())));
    flight->to("x", to.x)->to("y", to.y)->to("scale", toScale)->onDone([&image] { image.dispose(); })->owner(&image);
}

void RedDropletParticle::launch(Point start, Point finish, std::function<void()> onUpdate,
                                std::function<void()> onLanded) {
    _image = getImage(start);
    const Point way = finish - start;
    const double distance = way.length(), headStart = 1.5 * _image->height();
    _image->setPivotY(_image->height());
    _image->setRotation(std::atan2(way.y, way.x) - PI / 2);
    if (distance > 0)
        _image->setPosition(mix(start, finish, std::abs(1 - headStart / distance)));

    const double halfWay = std::abs(distance - headStart) / 2;
    const double seconds = flightTime(2 * DELAY_DROPLET_MOVE, halfWay);
    const auto flight = tween(_image, seconds);
    flight->to("x", finish.x)
        ->to("y", finish.y)
        ->onUpdate(std::move(onUpdate))
        ->onDone(std::move(onLanded))
        ->owner(this);
    if (halfWay > CELL_WIDTH)
        tween(_image, seconds / 2, "easeOut")->to("scaleX", 0.5)->to("scaleY", 3)->repeat(2)->reverse()->owner(this);
}

void RedStarParticle::launch(Point droplet, Point finish) {
    const Ref<DisplayObject> star = getImage(mix(_firstPoint, droplet, 0.4) + scatter());
    drift(*star, mix(finish, star->position(), 0.1), DELAY_PARTICLE_MOVE, 0.5, 0.1);
}

void RedBubbleParticle::launch(Point droplet, Point finish) {
    const Ref<DisplayObject> bubble = getImage(mix(_firstPoint, droplet, 0.3) + scatter());
    bubble->setPivotY(bubble->pivotY() + 10);
    const Point end = mix(finish, bubble->position(), 0.1 + 0.3 * effectRandom());
    const double fromScale = 0.7 + 0.5 * effectRandom(), toScale = 0.2 + 0.2 * effectRandom();
    drift(*bubble, end, 2 * DELAY_PARTICLE_MOVE, fromScale, toScale);
}

void RedLightingParticle::launch(Point point, OnComplete onFaded) {
    tween(getImage(point), DELAY_LIGHTING)->to("alpha", 0)->onDone(std::move(onFaded))->owner(this);
}

} // namespace game
