#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"
#include "rules/Slot.h"

namespace game {

class FruitField;
class LevelParams;

/// The tutorial of a level. It follows the game through the `GameScreenEvent`s, narrows what the player may touch, and
/// finds what to point at through `LevelScreen`. This class itself teaches nothing; the tutorials install theirs.
class LevelTutorial : public Object {
public:
    // For the screen.
    /// Starts the level's steps; false when it has none.
    virtual bool learnGame(FruitField&, const LevelParams&) { return false; }
    /// With `force` nobody hears that it is complete. The screen calls it, too, when it is disposed.
    virtual void destroyHelper(bool /*force*/ = false) {}
    virtual void onResize() {}
    /// The level cannot be left meanwhile.
    virtual bool hasUncompletedSteps() const { return false; }

    // For the turn.
    virtual bool hasTutorIn(const LevelParams&) const { return false; }
    /// A tutorial exists, whether or not it shows a step now.
    virtual bool hasInstance() const { return false; }
    virtual bool onScreen() const { return false; }
    virtual bool canTouchCell(Slot) const { return true; }
    virtual bool isFreeBooster(int /*boosterId*/) const { return false; }
};

} // namespace game
