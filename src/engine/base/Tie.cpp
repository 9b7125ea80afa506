#include "engine/base/Tie.h"

#include "engine/base/Object.h"

namespace eng {

void Tie::tieTo(Object* owner) {
    untie();
    if (!owner)
        return;
    _owner = owner;
    _next = std::exchange(owner->_ties, this);
    if (_next)
        _next->_previous = this;
}

void Tie::untie() {
    if (!_owner)
        return;
    (_previous ? _previous->_next : _owner->_ties) = _next;
    if (_next)
        _next->_previous = _previous;
    _owner = nullptr;
    _previous = _next = nullptr;
}

} // namespace eng
