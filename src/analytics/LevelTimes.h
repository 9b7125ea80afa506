#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

#include <cstdint>
#include <optional>

namespace game {

/// The stopwatch behind the events of a level. All times are milliseconds.
class LevelTimes : public Object {
public:
    static LevelTimes& instance();

    // What it is told.
    void watchScreens();
    void playPressed(int level);
    void attemptBegan();

    /// How long the player has waited for this level since pressing Play; 0 when it was started another way.
    int64_t takeLoadTime(int level);
    int64_t sinceAttemptBegan() const;
    int64_t sinceScreenChanged() const;

private:
    struct Press {
        int level;
        int64_t at;
    };

    void onScreenChange();

    std::optional<Press> _press;
    int64_t _attemptAt = 0;
    int64_t _screenAt = 0;
};

} // namespace game
