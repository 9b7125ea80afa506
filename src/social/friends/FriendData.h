#pragma once

#include "state/SocApiUser.h"

#include <string>

namespace game {

/// One row of a list of friends' scores.
struct FriendData {
    FriendData() = default;
    /// Takes names, id, picture, score and marks from the profile, when there is one.
    explicit FriendData(const SocApiUser* profile);
    /// The row without its marks and its place.
    static FriendData copy(const FriendData& row);

    std::string toString() const;

    std::string firstName = "John";
    std::string secondName = "Doe";
    std::string network_id;
    bool isSelected = false;
    std::string photoUrl; ///< "" for none
    int level = -1;
    int score = -1;
    int currentLevelScore = 0; ///< as it is shown: multiplied already
    bool me = false;
    bool online = false;
    bool vip = false;
    bool inGame = false;
    int num = 0; ///< its place in the list, from 1
};

} // namespace game
