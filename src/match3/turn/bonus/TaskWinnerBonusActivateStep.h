#pragma once

#include "match3/play/Task.h"

namespace game {

/// Sets off every special piece on the board, again and again until none is left; then new ones are made.
class TaskWinnerBonusActivateStep : public Task {
public:
    void start() override;
};

} // namespace game
