#pragma once

#include "engine/base/Object.h"

#include <unordered_set>
#include <vector>

namespace eng {

/// Holds the objects that nobody else needs to: those kept to the end of the turn, and those that hold themselves.
class Keeper {
public:
    /// There is one for the process, because objects may be disposed while a run is taken down.
    static Keeper& instance();

    void keepForTurn(Object& object);
    void holdSelf(Object& object, bool hold);

    void endTurn();
    /// Lets go of everything.
    void endRun();

private:
    std::vector<Object*> _forTurn;
    std::unordered_set<Object*> _selfHolding;
};

} // namespace eng
