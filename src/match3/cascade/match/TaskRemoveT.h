#pragma once

#include "match3/cascade/match/TaskRemove3.h"

namespace game {

/// A T earns a bomb piece.
class TaskRemoveT : public TaskRemove3 {
public:
    using TaskRemove3::TaskRemove3;

private:
    void play() override;
    void reward() override { addSpecialPiece(RANK_T); }
};

} // namespace game
