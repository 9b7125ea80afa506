#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

#include <string>

namespace game {

/// The application around a level: the way back to the map and what follows there.
class LevelShell : public Object {
public:
    /// Plain values, because the map gets them after the level is gone.
    struct Win {
        std::string gameType;
        int level = 0;
        int score = 0;
        bool opensLocation = false;
    };

    /// Switches to the map that the level was entered from, behind a spinner. That destroys the level.
    virtual void leaveLevel() = 0;
    /// Opens the win dialogs as soon as that map is ready.
    virtual void levelWin(Win win) = 0;
    virtual void levelLose(const std::string& gameType, int level) = 0;

    // Right after a win is recorded.
    virtual void beatRecordOrProgress(int level, int score) = 0;
    virtual void checkCrossPromoOffers() = 0;

    virtual void removeSpinner() = 0;
    // The device stays awake while any tag is held.
    virtual void disableSleep(const std::string& tag) = 0;
    virtual void enableSleep(const std::string& tag) = 0;
};

} // namespace game
