/*
 * Takes counted references on objects and drops them later: endTurn empties the list, endRun the
 * set as well. Flags on the object keep it from being entered twice.
 */
#include "engine/base/detail/Keeper.h"

namespace eng {

Keeper& Keeper::instance() {
    static Keeper& keeper = *new Keeper();
    return keeper;
}

void Keeper::keepForTurn(Object& object) {
    if (object._keptForTurn || object.dying())
        return;
    object._keptForTurn = true;
    object.retain();
    _forTurn.push_back(&object);
}

void Keeper::holdSelf(Object& object, bool hold) {
    if (object._holdsSelf == hold || object.dying())
        return;
    object._holdsSelf = hold;
    if (hold) {
        object.retain();
        _selfHolding.insert(&object);
    } else {
        keepForTurn(object); // one of its own methods is usually still running
        _selfHolding.erase(&object);
        object.release();
    }
}

void Keeper::endTurn() {
    // By index: a destructor may add to the list.
    for (std::size_t i = 0; i < _forTurn.size(); ++i) {
        Object* object = _forTurn[i];
        // Cleared before the release, which may destroy the object.
        object->_keptForTurn = false;
        object->release();
    }
    _forTurn.clear();
}

void Keeper::endRun() {
    // Releases in endTurn can run destructors that make further objects hold themselves, so both
    // steps repeat until none is left.
    do {
        while (!_selfHolding.empty())
            holdSelf(**_selfHolding.begin(), false);
        endTurn();
    } while (!_selfHolding.empty());
}

} // namespace eng
