#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

#include <string>

namespace game {

/// The platform's game service, as far as the login networks need it.
class IGameService : public Object {
public:
    // The player who is signed in; "" otherwise.
    virtual std::string uid() const = 0;
    virtual std::string name() const = 0;
    virtual std::string photo() const = 0;

    /// Does nothing unless the player is signed in.
    virtual void unlockAchievement(const std::string& id) = 0;
};

} // namespace game
