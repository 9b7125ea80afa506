#pragma once

#include "match3/play/Task.h"

#include <vector>

namespace game {

class Frog;

/// After a real move every frog jumps one cell up, the highest first. One that has nothing above it escapes. The task
/// holds the turn until the last has got away, and then the player is asked, once, whether to go on.
class TaskFrogJump : public TaskPermanent {
public:
    void start() override;

private:
    void moveFrogs();
    void jump(Frog& frog, bool isFirst);
    void escape(Frog& frog);
    /// A callback for the end of something that the task waits for.
    std::function<void()> await();
    void conclude();
    void lose();

    std::vector<Frog*> _escaped;
    int _awaited = 0;
};

} // namespace game
