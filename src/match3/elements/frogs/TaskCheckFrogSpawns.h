#pragma once

#include "match3/play/Task.h"

namespace game {

class Fruit;

/// After a real move, pieces on frog spawns turn into frogs of their colour for as long as the level has too few.
class TaskCheckFrogSpawns : public TaskPermanent {
public:
    void start() override;

private:
    static void spawnFrogs();
    static bool canAddFrog();
    static bool canBecomeFrog(const Fruit& fruit);
};

} // namespace game
