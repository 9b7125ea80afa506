#pragma once

#include "match3/cascade/removal/TaskRemoveOne.h"

namespace game {

/// The hit on one cell that a blue super was aimed at, with its meteor. It does not wait for the landing.
class TaskRemoveSuperBlue : public TaskRemoveOne {
public:
    using TaskRemoveOne::TaskRemoveOne;

    void start() override;
    void destroy() override;

private:
    void strike();

    bool _struck = false;
};

} // namespace game
