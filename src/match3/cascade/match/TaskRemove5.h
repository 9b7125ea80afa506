#pragma once

#include "match3/cascade/match/TaskRemove3.h"

namespace game {

/// Five in a line earn the super piece of their colour.
class TaskRemove5 : public TaskRemove3 {
public:
    using TaskRemove3::TaskRemove3;

private:
    void play() override;
    void reward() override { addSpecialPiece(RANK_S); }
};

} // namespace game
