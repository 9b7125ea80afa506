#pragma once

#include "match3/cascade/match/TaskRemove3.h"

namespace game {

/// Four in a line earn the line piece that clears the other way.
class TaskRemove4 : public TaskRemove3 {
public:
    using TaskRemove3::TaskRemove3;

private:
    void play() override;
    void reward() override { addSpecialPiece(_match.shape == Shape::Line4H ? RANK_4V : RANK_4H); }
};

} // namespace game
