#pragma once

#include "match3/cascade/match/TaskRemove3.h"

namespace game {

/// Matched amulets merge into one of the next level. It is marked as soon as the match is found, so that the match's
/// own hit spares it.
class TaskRemoveAmulets : public TaskRemove3 {
public:
    using TaskRemove3::TaskRemove3;

private:
    void made() override;
    void reward() override;
};

} // namespace game
