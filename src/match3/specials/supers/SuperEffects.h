#pragma once

#include "core/Prelude.h"
#include "engine/display/DisplayObject.h"
#include "engine/tween/Tween.h"
#include "rules/Slot.h"

namespace game {

class Fruit;

/// What the effects of the supers have in common. All of it acts on the running board; points are in board pixels.
namespace SuperEffects {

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

} // namespace SuperEffects

} // namespace game
