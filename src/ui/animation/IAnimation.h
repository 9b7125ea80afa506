#pragma once

#include "core/Prelude.h"
#include "engine/base/Callback.h"

namespace game {

/// How an animation tells its creator that it has ended: `OnComplete([this] { finish(); }, this)`.
using OnComplete = Callback<>;

/// How long an animation without its art lasts, so that whoever waits for it goes on all the same.
inline constexpr double MISSING_ART_MS = 200;

/// For code that only starts or stops an animation, of whatever kind.
class IAnimation {
public:
    virtual void play() = 0;
    virtual void stop() = 0;
    virtual void jumpAndStop(int frame) = 0;

protected:
    ~IAnimation() = default;
};

} // namespace game
