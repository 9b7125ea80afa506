#pragma once

#include "ui/dialogs/DialogRequest.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

struct LevelStartData {
    int id = 0;      ///< of the level
    int autoBuy = 0; ///< the booster to buy and start with, back from the coin shop
};

struct LevelExitData {
    std::function<void()> quit;
    int level = 0; ///< as it is shown
};

/// The offer to go on with a level that would be lost.
struct PrefailData {
    Weak<Object> game; ///< the level's controller
    bool fromBomb = false;
    bool limitUsedUp = false; ///< noted by the offer: seconds that land behind it do not make it another one
    int autoBuy = 0;          ///< the item to buy, back from the coin shop
};

// The operations of the next two do nothing once their level has ended. Whoever calls a `restartLevel` has sent the
// start command before.

struct NoMovesData {
    int id = 0;                         ///< of the level
    std::function<void()> quit = [] {}; ///< leads to the loss dialog
    std::function<void()> restartLevel = [] {};
    std::function<void()> leaveLevel = [] {}; ///< straight to the map: the lives dialog was closed
    std::string type;                         ///< "boss" shows the boss in place of the witch
};

struct LevelLossData {
    int id = 0; ///< of the level
    int score = 0;
    std::function<void()> quit = [] {}; ///< to the map
    std::function<void()> restartLevel = [] {};
    std::function<void()> ifLoseLevel = [] {}; ///< has the map run its step after a loss when the level is left
    int autoBuy = 0;                           ///< the booster to buy and start with, back from the coin shop
};

struct LevelWinData {
    int level = 0;
    int score = 0;
    bool openLoc = false; ///< a boss was beaten, and the next location opens
};

struct BeatRecordData {
    struct Friend {
        std::string userID;
        int score = 0; ///< in points, as it is shown
    };

    int level = 0;
    int score = 0;
    std::vector<Friend> friends;
};

struct BeatFriendProgressData {
    int level = 0;
    std::string userID; ///< of the friend who was overtaken
};

struct WinBoosterData {
    std::vector<int> boosters; ///< that were unlocked; the first is shown
};

namespace Dialogs {
inline constexpr DialogKey<LevelStartData> PopupLevelStart{"PopupLevelStart"};
inline constexpr DialogKey<LevelStartData> PopupLevelStartBoss{"PopupLevelStartBoss"};
inline constexpr DialogKey<LevelStartData> PopupMineStart{"PopupMineStart"};
inline constexpr DialogKey<LevelExitData> PopupLevelExit{"PopupLevelExit"};
inline constexpr DialogKey<PrefailData> PopupPrefailMobile{"PopupPrefailMobile"};
inline constexpr DialogKey<PrefailData> PopupPrefailBoss{"PopupPrefailBoss"};
inline constexpr DialogKey<NoMovesData> PopupNoMoves{"PopupNoMoves"};
inline constexpr DialogKey<NoMovesData> PopupNoMovesBoss{"PopupNoMovesBoss"};
inline constexpr DialogKey<LevelLossData> PopupLevelLoss{"PopupLevelLoss"};
inline constexpr DialogKey<LevelLossData> PopupLevelLossBoss{"PopupLevelLossBoss"};
inline constexpr DialogKey<LevelWinData> PopupLevelWin{"PopupLevelWin"};
inline constexpr DialogKey<LevelWinData> PopupLevelWinBoss{"PopupLevelWinBoss"};
inline constexpr DialogKey<LevelWinData> PopupMineWin{"PopupMineWin"};
inline constexpr DialogKey<BeatRecordData> PopupBeatRecord{"PopupBeatRecord"};
inline constexpr DialogKey<BeatFriendProgressData> PopupBeatFriendProgress{"PopupBeatFriendProgress"};
inline constexpr DialogKey<WinBoosterData> PopupWinBooster{"PopupWinBooster"};
} // namespace Dialogs

} // namespace game
