#pragma once

#include "match3/board/FieldState.h"

namespace game {

/// The board takes no touches, and the booster buttons are locked.
class FieldStateDisable : public FieldState {
public:
    void start(FruitField& field) override;
};

} // namespace game
