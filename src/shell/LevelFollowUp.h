#pragma once

#include "ui/dialogs/requests/LevelDialogs.h"

#include <string>
#include <vector>

namespace game {

/// Decides which dialogs follow a finished level.
class LevelFollowUp {
public:
    static constexpr const char* LOG_CH = "[Display]";

    static constexpr int UNLOCK_LEVEL_BEAT_DIALOGS = 1010;

    LevelFollowUp() = delete;

    /// At the moment of the win, once it is recorded.
    static void beatRecordOrProgress(int level, int score);
    /// When the map is back after a win: the prompts, then the win dialog.
    static void levelWin(const std::string& gameType, int level, int score, bool openLocation);
    /// On the way back from a lost level: offers a building that would have helped.
    static void levelLose(const std::string& gameType, int level);

    /// For a win dialog that closes: opens the overtaken friend or else the beaten record, if either is due.
    static void showSocialFollowUp(DialogId winDialog, int level, int score);
    /// Neither is due any more.
    static void dropSocialFollowUp(DialogId winDialog);
};

/// The friends whom a win has left behind.
class BeatenFriends {
public:
    BeatenFriends() = delete;

    /// Those of the level's top list with a raw score below this one, in its order; none unless there are two.
    static std::vector<BeatRecordData::Friend> hasBeatedFriendsArr(int level, int score);
    /// Whether a friend stands on the level. One of them is picked by chance, and kept until another is.
    static bool checkMyLevelProgress(int level);
    /// That friend's network id; "" before the first pick.
    static std::string overtakenFriend();
};

} // namespace game
