#pragma once

#include "player/model/UserLevels.h"
#include "robot/monkey/Diary.h"

namespace game {

class FruitGame;
struct LevelWinData;

/// What holds at every win, as it can be seen: the winner bonus begins on a board that has come to rest, and the star
/// bar, the record and the dialog agree.
class Finale {
public:
    /// After every frame.
    void look(Diary& diary);

private:
    void lookAt(const FruitGame& game, Diary& diary);
    void lookAt(const LevelWinData& win, Diary& diary);

    std::int64_t _frame = 0; ///< the last that was looked at
    bool _hasBonus = false;
    LevelRecord _before;  ///< of the level, until its win is recorded
    LevelRecord _after;   ///< and until it has been left
    int _starsOnBar = 0;  ///< then
    Weak<Object> _dialog; ///< that has been read
};

} // namespace game
