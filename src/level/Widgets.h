#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"
#include "engine/text/TextField.h"

#include <functional>
#include <string>

/// The few things that the bare level screen is built of. Each is added to its parent, and placed by its top-left
/// corner unless it says otherwise.
namespace game::Widgets {

inline constexpr Color INK = 0x6B2F2C;   ///< lettering on paper
inline constexpr Color NIGHT = 0x3B1736; ///< the line around white lettering

DisplayObject* picture(Sprite& parent, std::string_view name, Point place);
/// Scales the object evenly to fit the box and adds it in the middle.
void fit(Sprite& parent, const Ref<DisplayObject>& object, Rect box);

/// White with a dark line.
TextField* caption(Sprite& parent, Rect box, double size, std::string text = "");
TextField* inkText(Sprite& parent, Rect box, double size, std::string text = "");

/// Dips while it is pressed. It takes the name of its picture.
Sprite* button(Sprite& parent, std::string_view pictureName, Point center, std::function<void()> action);

} // namespace game::Widgets
