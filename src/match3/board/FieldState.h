#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"

namespace game {

class FruitField;

/// Decides what a touch on the board means. The board has one state at a time; the task that made it listens to its
/// events. A derived state calls the base first in `start`, and last in `destroy`.
class FieldState : public Dispatcher {
public:
    virtual void start(FruitField& field) { _field = &field; }
    virtual void destroy() { _field = nullptr; }
    /// None before the start and after the end.
    FruitField* field() const { return _field; }
    /// A booster has been applied to its target: no other can be chosen.
    virtual bool boosterActivated() const { return false; }

private:
    FruitField* _field = nullptr;
};

} // namespace game
