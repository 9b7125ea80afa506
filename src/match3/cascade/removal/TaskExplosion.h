#pragma once

#include "match3/play/Task.h"
#include "rules/Slot.h"

#include <vector>

namespace game {

class Fruit;

/// The base of every task that removes cells because an element exploded or fired. An element carries such tasks from
/// its birth; the removal that kills it tells them where it stood and what it was, and queues them.
class TaskExplosion : public Task {
public:
    explicit TaskExplosion(Slot pos = {}) : _pos(pos) {}

    // Before it is queued.
    void setPos(Slot pos) { _pos = pos; }
    virtual void setInitiatorType(int type) { _initiatorType = type; }
    /// The element holds its task, never the task its element; the board keeps both.
    void setExploder(Fruit* exploder) { _exploder = exploder; }
    /// How long the turn pauses between the element's removal and this task.
    virtual double leadInMs() const { return 0; }

    /// The element is part of a match whose removals are being queued.
    virtual void onMatched(Slot /*pos*/) {}
    /// A removal was aimed at the element.
    virtual void onTargeted() {}

    /// Runs `addTasks`, then `startAnim`, and finishes unless a delay was started.
    void start() override;

protected:
    virtual void addTasks() { removeCells(); }
    virtual void startAnim() = 0;
    /// The cells to hit. Their removals run from the last to the first.
    virtual std::vector<Slot> wantDestroy() { return {}; }
    virtual void endDelay() { finish(); }

    /// The task stays current until `endDelay`, that much later.
    void startDelay(double seconds);
    void removeCells();
    /// Whether the cell holds a cloud that a match through the explosion's cell has hit since the last fall.
    bool checkIfCloudWasBurnedByCombo(Slot slot) const; ///< nothing here calls it
    Fruit* exploder() const { return _exploder; }

    Slot _pos;
    int _initiatorType = 0;
    bool _isDelay = false; ///< the task does not finish at the end of its start

private:
    Fruit* _exploder = nullptr;
};

} // namespace game
