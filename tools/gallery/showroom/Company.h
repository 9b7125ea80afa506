#pragma once

#include <string>
#include <vector>

/// The internet and friends, for a player in the showroom. No adapter and no server stands behind them.
namespace game::Showroom {

struct Friend {
    std::string name; ///< and their id on the network
    int score = 0;    ///< raw; with 0 they are not in the level's top
    bool vip = false;
};

/// The id and the name of the player on the network.
inline constexpr char ME[] = "Mirel";

/// Lets the probe of the internet succeed, or fail, and waits for it.
void setOnline(bool online = true);
/// Puts the player on Facebook, online, with friends who play; an entry named ME is the player's own score.
void joinFriends(int level, const std::vector<Friend>& friends);
/// The same with seven friends, of whom four have a score beside the player's.
void joinFriends(int level);

} // namespace game::Showroom
