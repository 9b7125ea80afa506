#pragma once

#include "core/Prelude.h"
#include "engine/display/DisplayObject.h"

#include <optional>
#include <string>
#include <vector>

/// Looks at a view on the stage as a player would, and tells what is wrong with it.
namespace game::Inspection {

using Faults = std::vector<std::string>;

/// A text may shrink to this share of its size.
constexpr double SMALLEST_TEXT = 0.6;

/// Pictures that are missing, tokens in braces, texts that are cut off or too small, buttons that no touch reaches or
/// that do nothing. Each fault begins with the path of its node.
Faults faultsOf(DisplayObject& view);

/// Whether it is on the stage, and neither it nor a parent is invisible.
bool isSeen(const DisplayObject& node);
/// The texts that are seen, from the back.
std::vector<std::string> textsOf(DisplayObject& view);
/// A place on the screen where a touch gets to the node; its middle if that will do.
std::optional<Point> touchPlace(DisplayObject& node);

} // namespace game::Inspection
