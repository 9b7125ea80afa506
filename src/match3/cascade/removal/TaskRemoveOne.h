#pragma once

#include "match3/board/fruit/Hit.h"
#include "match3/cascade/removal/AbstractRemove.h"

namespace game {

class Cell;

/// One hit on one cell; every removal on the board goes through it. The cell's fog, leaves or chain take the hit
/// first, then the element. One that dies hits its ice and its neighbours, sets off its own effects and is sent away.
///
/// Cell and element are fixed, and the element is announced to the goals, when the task is made: never make one that
/// is not queued.
class TaskRemoveOne : public AbstractRemove {
public:
    /// `shape` is the match that causes the hit, `initiatorType` the type code of the exploding `initiator`.
    explicit TaskRemoveOne(Cell* cell, Shape shape = Shape::None, int initiatorType = -1, int boosterId = -1,
                           Fruit* initiator = nullptr);
    explicit TaskRemoveOne(Fruit* fruit, Shape shape = Shape::None, int initiatorType = -1, int boosterId = -1,
                           Fruit* initiator = nullptr);

    void start() override;

protected:
    /// What happens to the element when the cell lets the hit through.
    virtual void removeFruit();
    /// All eight neighbours, then the four straight ones again.
    void burnNeighbors();
    /// False without a cell, and behind closed doors until the level is won.
    bool canReachCell() const;
    /// For removals that delete without a hit: no explosion caused this one, or the element burns by it.
    bool mayDelete() const;

    // The board keeps cells and elements for as long as the level lasts.
    Cell* _cell;
    Fruit* _fruit;
    Shape _shape;
    Hit _hit;

private:
    void announce();
    bool passesCovers();
    void burnNeighbor(Fruit& neighbor, bool orthogonal, std::vector<const Fruit*>& queued);
    void activateRemovers();
    bool isParkedSuper() const;
};

} // namespace game
