#pragma once

#include "core/Prelude.h"
#include "engine/display/DisplayObject.h"
#include "engine/tween/Tween.h"
#include "match3/rules/Slot.h"

namespace game {

class Fruit;

/// What the effects of the supers have in common. All of it acts on the running board; points are in board pixels.
namespace SuperEffects {

/// The eight ways from a cell: up first, then clockwise.
inline constexpr std::array<Direction, 8> CLOCKWISE = {NEAR_TOP,    NEAR_RIGHT_TOP,   NEAR_RIGHT, NEAR_RIGHT_BOTTOM,
                                                       NEAR_BOTTOM, NEAR_LEFT_BOTTOM, NEAR_LEFT,  NEAR_LEFT_TOP};

// Pictures.
/// Above the elements.
void show(DisplayObject* picture, Point at);
/// Under them.
void showBehind(DisplayObject* picture, Point at);
/// None when the art lacks it.
Ref<DisplayObject> centeredImage(std::string_view name);
/// The picture is disposed at the end.
Tween* fadeAway(DisplayObject& picture, double seconds, std::string_view curve = "linear");

// Blows.
void shake(Point at, double power);
/// Knocks the picture of an element aside and lets it slide back. Its position stays, so it may fall meanwhile.
void push(Fruit& fruit, Direction way, double pixels, double seconds);
bool isPushed(const Fruit& fruit);

/// Whether fog, leaves or a blocking chain keep red and violet supers from choosing an element of the board.
bool isShielded(const Fruit& fruit);

} // namespace SuperEffects

} // namespace game
