#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"
#include "rules/Slot.h"

namespace game {

class LevelParams;

/// The tutorial of a level. It follows the game through the `GameScreenEvent`s and narrows what the player may touch.
class LevelTutorial : public Object {
public:
    virtual bool hasTutorIn(const LevelParams& level) const = 0;
    /// A tutorial exists, whether or not it shows a step now.
    virtual bool hasInstance() const = 0;
    virtual bool onScreen() const = 0;
    virtual bool canTouchCell(Slot slot) const = 0;
    virtual bool isFreeBooster(int boosterId) const = 0;
    virtual void destroyHelper() = 0;
};

} // namespace game
