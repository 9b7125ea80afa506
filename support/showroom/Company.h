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
/// The same with the people of the practice network and their pictures. Here their first names are their ids.
void joinPracticeFriends();

/// A login or a logout that the player has not asked for has ended there.
void changeNetwork(const std::string& network);

struct Letter {
    std::string sender;
    int kind; ///< see FriendRequest
    std::string value = "1";
    int seconds = 20 * 60 * 60; ///< until it runs out
};
/// Replaces the player's mail.
void receive(const std::vector<Letter>& letters);
/// Answers all addresses that begin like this with an installed file.
void servePicture(const std::string& address, const std::string& file);

} // namespace game::Showroom
