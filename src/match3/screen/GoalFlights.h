#pragma once

#include "core/Prelude.h"
#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "rules/Shape.h"

#include <functional>
#include <vector>

namespace eng {
class DisplayObject;
class Sprite;
} // namespace eng

namespace game {

class Fruit;
class OnItsWay;

/// The flights from the board to the screen's counters, with the rules that they carry: an element counts as it leaves,
/// the counters show it as it lands, and seconds are only gained on arrival. They belong to the running level; a level
/// screen says where they go. Targets are in stage coordinates.
namespace GoalFlights {

inline constexpr double HOP_TIME = 0.5; ///< seconds of a frog's jump, also on the board

/// Counts an element or a cell effect for the goals, and a combination for the score of a domino level.
void count(DisplayObject& element, int type, Shape shape);
/// One unit of something that counts by itself, shown at once. A boss flinches and loses that share of its full health.
void countSpecial(int type, double bossHealthShare);
/// On a domino level, gives the points of a collected obstacle or creature.
void scoreSpecial(int type);
/// For whoever gives points later: keeping this until then, a domino level is not recorded without them.
Ref<OnItsWay> notePoints();
/// The element is disposed as it lands, and `onLanded` called.
void launch(DisplayObject& element, int type, Shape shape, Point target, std::function<void()> onLanded = {});
const std::vector<Ref<DisplayObject>>& flying();
/// The bonus counter of an element; 0 for a cell effect.
int bonusOf(const DisplayObject& element);
/// The place of a goal on the boss panel, or none.
Sprite* bossSlot(int type);

void launchTime(const Fruit& element, int color, int seconds, Point target);
/// Its corner comes to lie there.
void launchFrog(Fruit& frog, int jumps, Point corner, std::function<void()> onArrived);

} // namespace GoalFlights
} // namespace game
