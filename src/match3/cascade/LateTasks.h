#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

#include <vector>

namespace game {

class Fruit;
class Task;

/// Blue and green supers want the player to aim. One that is hit in a cascade waits here until the board rests, and
/// they take turns. Doors that are to close meanwhile wait here too.
class LateTasks : public Object {
public:
    // Waiting supers.
    void add(Fruit* fruit);
    bool isIn(const Fruit* fruit) const;
    bool haveTasks() const { return !_waiting.empty(); }
    /// Activates one of them, chosen at random; false when none waits.
    bool postActivate();

    // Parked door-closing tasks.
    void addTask(Ref<Task> closeDoors);
    bool haveCloseDoorTasks() const { return !_closeDoors.empty(); } ///< nothing here calls it
    /// Takes one out, chosen at random.
    Ref<Task> getCloseDoorTask();

    void destroy();

private:
    std::vector<Ref<Fruit>> _waiting;
    std::vector<Ref<Task>> _closeDoors;
};

} // namespace game
