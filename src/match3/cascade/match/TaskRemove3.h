#pragma once

#include "match3/cascade/removal/AbstractRemove.h"
#include "match3/search/Combination.h"

#include <vector>

namespace game {

class Cell;

/// Removes one match: a hit for each of its cells, and a touch for the elements next to it. The longer shapes derive
/// from it, to add their show and the special piece that they earn.
class TaskRemove3 : public AbstractRemove {
public:
    explicit TaskRemove3(Combination match);

    void start() override;

protected:
    /// The shape's show, around `addRemove`; it ends in `finish`.
    virtual void play();
    /// After the removals are queued: what the match earns.
    virtual void reward() {}

    void addRemove();
    /// For `reward`: a piece of that rank in the match's colour, placed when the match is gone.
    void addSpecialPiece(int rank);
    /// The match's elements that are still there burst now, without waiting for their removals.
    void burstPieces(Slot except = {});
    Fruit* jointFruit() const;

    Combination _match;

private:
    void touchNeighbor(Cell& cell);
    bool isBehindDoor(const Cell& cell) const;

    std::vector<Cell*> _cells;
};

} // namespace game
