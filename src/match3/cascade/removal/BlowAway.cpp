#include "match3/cascade/removal/BlowAway.h"

#include "engine/tween/Scheduler.h"
#include "match3/board/fruit/Fruit.h"

namespace game {
namespace {

constexpr double DISTANCE = 1.5 * CELL_WIDTH; ///< from the blast
constexpr double FLIGHT_TIME = 0.2;
constexpr double SWELL = 1.2, SWELL_TIME = 0.02;

} // namespace

void blowAway(Fruit& piece, Slot blast, std::function<void()> onLanded) {
    const Point way = piece.slot().corner() - blast.corner();
    const Point end = blast.corner() + way * (DISTANCE / way.length());
    const auto land = [&piece, onLanded = std::move(onLanded)] {
        piece.completeBombTween();
        if (onLanded)
            onLanded();
    };
    piece.parent()->add(&piece);
    tween(&piece, FLIGHT_TIME, "easeOut")->to("x", end.x)->to("y", end.y)->onDone(land)->owner(&piece);

    // Back to its full size, not to the present one: another blast may be swelling it.
    Tween* settle = tween(&piece, FLIGHT_TIME - SWELL_TIME, "easeOutBounce")->to("fruitScale", 1)->owner(&piece);
    tween(&piece, SWELL_TIME, "easeOut")->to("fruitScale", SWELL)->next(settle)->owner(&piece);
}

} // namespace game
