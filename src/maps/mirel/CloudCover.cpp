#include "maps/mirel/CloudCover.h"

#include "core/screen/DimensionManager.h"
#include "engine/display/Quad.h"
#include "maps/mirel/MirelWorldCloud.h"

#include <cmath>

namespace game {
namespace {

// Shares of a strip's size.
constexpr double OVERHANG = 0.03;     ///< to the left of the map
constexpr double IN_SIGHT = 0.8;      ///< of an upper strip, when the map is scrolled to its end
constexpr double LOWER_OVERLAP = 0.1; ///< of the lower strip with the window: it stays below the first level

constexpr double SINK_OVER_NOTHING = 50; ///< in low-resolution art
constexpr Color SKY_COLOR = 0x9FD4FF;

} // namespace

CloudCover::CloudCover(bool withSpareStrips, std::function<void()> onSettled)
    : _onSettled(std::move(onSettled)), _withSpareStrips(withSpareStrips) {
    setName("clouds");
}

CloudCover::~CloudCover() = default;

void CloudCover::made() {
    add(_sky = make<Quad>(1, 1, SKY_COLOR));
    add(_upper = makeStrip());
    add(_lower = makeStrip());
    if (_withSpareStrips)
        _spare = {makeStrip(), makeStrip()};
}

void CloudCover::dispose() {
    dropSpareStrips(0);
    Sprite::dispose();
}

Ref<MirelWorldCloud> CloudCover::makeStrip() {
    ++_loading;
    return make<MirelWorldCloud>([cover = Weak(this)] {
        if (cover)
            cover->onStripSettled();
    });
}

void CloudCover::onStripSettled() {
    if (--_loading == 0)
        std::exchange(_onSettled, nullptr)();
}

double CloudCover::place(const Edges& edges, double mapScale) {
    const double x = -OVERHANG * _upper->width();
    const double sink = edges.nothingAbove ? SINK_OVER_NOTHING * DimensionManager::scaleFactor() : 0;
    _upper->setPosition(x, edges.top - _upper->height() + sink);
    _sky->setVisible(edges.nothingAbove);
    _sky->setPosition(x, edges.top - _upper->height());
    _sky->setScaleX(_upper->width());
    _sky->setScaleY(_upper->height());
    _lower->setPosition(x, edges.bottom - LOWER_OVERLAP * _lower->height());
    _lower->setVisible(edges.moreBelow);
    return stackSpareStrips((edges.top - IN_SIGHT * _upper->height()) * mapScale);
}

double CloudCover::stackSpareStrips(double upperLimit) {
    const DisplayObject* below = _upper;
    size_t used = 0;
    for (; used < _spare.size() && std::abs(upperLimit) < DimensionManager::H(); ++used) {
        MirelWorldCloud& strip = *_spare[used];
        strip.setPosition(below->x(), below->y() - IN_SIGHT * below->height());
        add(&strip);
        upperLimit -= IN_SIGHT * strip.height();
        below = &strip;
    }
    dropSpareStrips(used);
    return upperLimit;
}

void CloudCover::dropSpareStrips(size_t keep) {
    for (; _spare.size() > keep; _spare.pop_back())
        _spare.back()->dispose();
}

void CloudCover::updateComingSoon(int x) {
    _upper->updateComingSoon(x);
}

} // namespace game
