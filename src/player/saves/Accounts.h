#pragma once

#include "core/Prelude.h"

#include <string>

namespace game {

/// Whose save lies where. The store of a network holds whoever is logged in to it; everybody else's is put aside under
/// their id, and comes back with them. An account names one person on one network, "fbm/77", wherever the save lies;
/// the network's code alone stands for whoever is logged in there.
class Accounts {
public:
    Accounts() = delete;

    // Naming them.
    /// Of whoever is, or was last, logged in to the network.
    static std::string on(const std::string& network);
    static std::string current();
    static bool isCurrent(const std::string& account);
    /// On the social network that a start could not reach, so that the player was dropped onto a local save; empty for
    /// none. What is gained there meanwhile is written to this one too.
    static std::string missed();

    // Their saves.
    /// The name of its store.
    static std::string storeOf(const std::string& account);
    /// Not for one that was only borrowed.
    static bool hasSave(const std::string& account);

    // Logging in.
    /// Makes the current network's save that of its user `id`. Without one, a social network borrows a copy of a local
    /// save until `confirm`: after a failure, or the end of the process, it would grow stale while the player plays on.
    /// `owner` is whom the save there belongs to; by default whom its `user` names.
    static void enter(const std::string& id, std::string owner = "");
    /// Whether the current save still waits for `confirm`, and whether it is then the copy of a guest's.
    static bool isUnconfirmed();
    static bool isBorrowed();
    /// The login has got through.
    static void confirm();
};

} // namespace game
