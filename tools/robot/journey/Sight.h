#pragma once

#include "core/Prelude.h"
#include "engine/display/DisplayObject.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

/// What a player can see and reach on the stage.
namespace game::Sight {

using Test = std::function<bool(DisplayObject&)>;

/// The visible nodes below `root` that pass, from the back.
std::vector<DisplayObject*> all(DisplayObject& root, const Test& test);
DisplayObject* named(DisplayObject& root, std::string_view name);
DisplayObject* showing(DisplayObject& root, std::string_view text);
/// The nodes that listen to touches, and that a touch gets to.
std::vector<DisplayObject*> buttons(DisplayObject& root);

/// Those that are seen, and yet let a touch through to what lies behind `root`.
std::vector<DisplayObject*> holes(DisplayObject* root);
/// Its own, or that of the next parent that has one.
std::string nameOf(const DisplayObject& node);

/// Neither it nor a parent refuses touches; something may still cover it.
bool isTouchable(const DisplayObject& node);
Point middleOf(const DisplayObject& node);
/// Whether a touch at that place of the stage goes to the node or to something in it.
bool reaches(Point place, const DisplayObject& node);
/// Queues a tap where nothing covers the node. False when there is no such place, or no node.
bool tap(DisplayObject* node);

} // namespace game::Sight
