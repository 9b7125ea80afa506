#include "widgets/level/TweenStar.h"

#include "engine/display/Image.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"

#include <cmath>

namespace game {

namespace {

constexpr double TWEEN_ROTATION = -3 * PI / 180;
constexpr std::array TWEEN_UP_LIST = {10, 12, 15}; ///< pixels

constexpr double SWOLLEN_SCALE = 1.35;
constexpr double SWELL_SECONDS = 0.35;
constexpr double BURST_MS = 280; ///< after the start, when the star can be seen
constexpr int SPARKS = 10;
constexpr double SPARK_SCALE = 0.2;
constexpr double SPARK_SECONDS = 0.6;
constexpr double SPARK_REACH = 0.9; ///< widths of the star

} // namespace

void TweenStar::made() {
    const Rect own = _star->boundsIn(_star);
    setPosition(_star->matrix().apply(Point{own.width / 2, own.height / 2}));
    _star->parent()->add(this);
    add(_star);
    _star->setPosition(_star->position() - position());

    tween(this, TWEEN_DURATION_SEC)
        ->to("rotation", TWEEN_ROTATION)
        ->to("y", y() + TWEEN_UP_LIST.at(_index))
        ->delay((2 - _index) * TWEEN_DURATION_SEC / 2)
        ->repeat(0)
        ->reverse()
        ->owner(this);
}

void TweenStar::celebrate() {
    tween(this, SWELL_SECONDS, "easeOut")->to("scale", SWOLLEN_SCALE)->repeat(2)->reverse()->owner(this);
    after(
        BURST_MS, [this] { burst(); }, this);
}

void TweenStar::burst() {
    Sprite* star = _star ? _star->asSprite() : nullptr;
    const auto* picture = star && star->count() > 0 ? dynamic_cast<Image*>(star->at(0)) : nullptr;
    for (int n = 0; picture && n < SPARKS; ++n) {
        const auto spark = make<Image>(picture->texture());
        const double direction = 2 * PI * n / SPARKS, reach = spark->width() * SPARK_REACH;
        spark->centerPivot();
        spark->setScale(SPARK_SCALE);
        addAt(spark, 0);
        const Ref<Tween> flight = tween(spark, SPARK_SECONDS, "easeOut");
        flight->to("x", std::cos(direction) * reach)->to("y", std::sin(direction) * reach)->owner(this);
        tween(spark, SPARK_SECONDS, "easeIn")->to("alpha", 0)->onDone([spark] { spark->dispose(); })->owner(this);
    }
}

} // namespace game
