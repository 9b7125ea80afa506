#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// An effect that only adorns the board: it plays once, removes itself, and nobody waits for it. Flourishes lie
/// together at the bottom of the animation layer, where any number of them is drawn in one go.
class Flourish : public ArmatureAnimation {
public:
    /// `name` is an armature of the skeleton "Flourishes", `at` a point of the board. None without art.
    static Flourish* show(const std::string& name, Point at);
    static void showIn(double seconds, const std::string& name, Point at);
    /// For a bolt, which is drawn to the right.
    static void showBetween(const std::string& name, Point from, Point to);

    explicit Flourish(const std::string& name);
};

} // namespace game
