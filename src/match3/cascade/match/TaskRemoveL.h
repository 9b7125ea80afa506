#pragma once

#include "match3/cascade/match/TaskRemove3.h"

namespace game {

/// An L earns a cross piece.
class TaskRemoveL : public TaskRemove3 {
public:
    using TaskRemove3::TaskRemove3;

private:
    void play() override;
    void reward() override { addSpecialPiece(RANK_L); }
};

} // namespace game
