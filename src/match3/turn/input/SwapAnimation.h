#pragma once

#include "core/Prelude.h"
#include "engine/base/Callback.h"

namespace game {

class Fruit;

/// Two neighbours slide into each other's cells: the first swells, the second shrinks, and the pieces around are
/// nudged. Only pictures move; the caller exchanges the two on the board at the end. Once started it needs this object
/// no more.
class SwapAnimation {
public:
    static constexpr double DURATION = 0.2;

    SwapAnimation(Fruit* first, Fruit* second, Callback<> onComplete = {});
    /// Completes at once when one of the two is not shown.
    void start() const;

    bool affectElementsAround = true;

private:
    void pushNeighbors() const;

    Fruit* _first;
    Fruit* _second;
    Callback<> _onComplete;
};

} // namespace game
