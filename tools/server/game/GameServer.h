#pragma once

#include "tools/server/Handlers.h"
#include "tools/server/game/Command.h"

#include <map>

namespace backend {

/// The server of the players who are logged in to a social network. It opens the envelope, checks the signature, keeps
/// the save that a command brings, and leaves the rest to the handlers of that command.
///
/// A topic is a file in this folder with one function that adds its handlers; several may add to the same reply.
class GameServer {
public:
    using Handler = std::function<void(Command&)>;

    GameServer();

    /// The handler runs after those that the command has already.
    void on(const std::string& act, Handler handler) { _handlers[act].push_back(std::move(handler)); }
    Reply serve(const Visit& visit) const;

    /// The envelope in a request, not yet checked.
    static Value envelopeIn(const Request& request);

private:
    Value perform(const Visit& visit, const Value& envelope) const;

    std::map<std::string, std::vector<Handler>> _handlers;
};

// The topics.
void addProgress(GameServer& server);
void addDailyBonus(GameServer& server);
void addPracticeFriends(GameServer& server); ///< before the two that tell what it has done
void addBuildings(GameServer& server);
void addFriends(GameServer& server);
void addMail(GameServer& server);

} // namespace backend
