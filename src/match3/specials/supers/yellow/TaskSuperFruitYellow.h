#pragma once

#include "match3/cascade/removal/TaskExplosion.h"

namespace game {

/// The yellow super clears three rows and three columns. Other yellow supers on those lines are merged in: they add
/// their own lines and are removed without an effect.
class TaskSuperFruitYellow : public TaskExplosion {
public:
    using TaskExplosion::TaskExplosion;

    /// The task of a yellow super that still holds it.
    static TaskSuperFruitYellow* of(const Fruit& fruit);

    /// A matched super merges and shows its tornado before the removals of its match run.
    void onMatched(Slot pos) override;
    /// Merges every yellow super in reach but this one; false when there was none.
    bool doubleYellow(const Fruit* except = nullptr);
    /// One tornado for each task; later calls do nothing.
    void showAnimByTimeout(Slot pos);

    // Its lines, as offsets from the super's row and column, in the order in which they are hit.
    std::vector<int> horizontal = {-1, 0, 1};
    std::vector<int> vertical = {-1, 0, 1};

protected:
    void addTasks() override;
    void startAnim() override { showAnimByTimeout(_pos); }

private:
    std::vector<Slot> slotsOnLines() const;
    /// Whether it has brought a new line.
    bool absorb(Fruit& other);

    bool _tornadoShown = false;
};

} // namespace game
