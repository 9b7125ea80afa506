#pragma once

#include "match3/play/Task.h"

namespace game {

/// Turns a batch of the moves that are left into line and bomb pieces on random cells. With none left the bonus ends.
class TaskWinnerBonusGenerateStep : public Task {
public:
    void start() override;

private:
    void generate(int count);
};

} // namespace game
