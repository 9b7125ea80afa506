#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

#include <vector>

namespace game {

class Fruit;
class Task;

/// Blue and green supers ask the player to aim, which cannot happen in the middle of a cascade. A hit parks them here
/// and the turn cycle activates them one by one. Doors that are to close meanwhile wait here too.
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
    bool haveCloseDoorTasks() const { return !_closeDoors.empty(); } ///< no caller yet
    /// Takes one out, chosen at random.
    Ref<Task> getCloseDoorTask();

    void destroy();

private:
    std::vector<Ref<Fruit>> _waiting;
    std::vector<Ref<Task>> _closeDoors;
};

} // namespace game
