#pragma once

#include "match3/elements/bees/BeehiveGenerateBee.h"
#include "match3/play/Task.h"

#include <vector>

namespace game {

/// Every hive counts down, and each that is at 0 sends a bee to a random piece around it. One that finds no place
/// knocks, and tries again after the next move. The task ends when the last bee has landed.
class TaskGenerateBee : public Task {
public:
    void start() override;
    void stop() override;

private:
    void release(Beehive& hive);
    Slot chooseTarget(const Beehive& hive) const;
    bool canLandOn(Slot slot) const;

    std::vector<Ref<BeehiveGenerateBee>> _releases;
    std::size_t _landed = 0;
};

} // namespace game
