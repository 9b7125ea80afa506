#pragma once

#include "engine/display/Stage.h"

#include <string>
#include <string_view>

/// Playing as a finger does, on nodes that are found by name. Each gesture steps the frames that deliver it.
///
/// A path is names with "/" between them, each at any depth below the one before: "shop/buy". Of several nodes that
/// fit, a visible one goes first, and of those the one in front.
namespace kit {

/// Below `root`, or on the whole stage with its overlay. None when there is none.
eng::DisplayObject* findNode(std::string_view path, eng::DisplayObject* root = nullptr);
/// The same where the test cannot go on without it: throws, with the tree in the message.
eng::DisplayObject& node(std::string_view path, eng::DisplayObject* root = nullptr);
template <class T>
T& node(std::string_view path, eng::DisplayObject* root = nullptr) {
    return dynamic_cast<T&>(node(path, root));
}
/// The named nodes, one a line, indented by depth.
std::string describeTree(eng::DisplayObject* root = nullptr);

/// Where a gesture takes place: a point of the stage, or the middle of a node, given by itself or by its path.
struct Spot {
    Spot(double x, double y) : point{x, y} {}
    Spot(eng::Point point) : point(point) {}
    Spot(const eng::DisplayObject* object);
    template <class T>
    Spot(const eng::Ref<T>& object) : Spot(object.get()) {}
    Spot(const char* path) : Spot(&node(path)) {}
    Spot(const std::string& path) : Spot(&node(path)) {}

    eng::Point point;
};

/// Whether a touch in the middle of the node would get to it: nothing covers, hides or locks it.
bool reachable(const eng::DisplayObject* object);

/// Presses in one frame and lifts in the next. As with a real finger, what lies on top takes it.
void tap(Spot spot);
void drag(Spot from, Spot to, double seconds = 0.1);

// The parts of a gesture, a frame each.
void press(Spot spot);
void moveTo(Spot spot);
void release();

} // namespace kit
