#pragma once

#include "tools/server/Settings.h"
#include "tools/server/Shelf.h"

#include <cstdint>
#include <map>

namespace backend {

/// The players of the game server by their ids on the social network, for the length of one command. An account is an
/// open record: "save", and whatever the commands put there. What is changed in one is kept when the command has ended
/// well, and forgotten when it is refused.
class Accounts {
public:
    explicit Accounts(Shelf& shelf) : _shelf(shelf) {}

    /// Empty for somebody who has never played.
    Value of(const std::string& userId);
    void keepChanges();

private:
    struct Opened {
        Value account;
        Value asRead;
    };

    Shelf& _shelf;
    std::map<std::string, Opened> _opened;
};

/// One command on its way through its handlers, which read the first fields and fill the reply.
struct Command {
    Value params; ///< the whole envelope, its signature checked
    std::string userId;
    const Settings& settings;
    int64_t now;
    Accounts& accounts;
    Value account; ///< the player's own

    Value reply = Value::object();

    /// Seconds since 1970 of the player's own calendar; they give the day.
    int64_t localTime(int64_t time) const { return time + settings.zone(time); }
    int64_t dayOf(int64_t time) const { return localTime(time) / DAY_SECONDS; }
    /// The parts of a parameter that joins ids with ",".
    std::vector<std::string> idsIn(std::string_view parameter) const;
};

} // namespace backend
