#pragma once

#include "engine/time/Promise.h"
#include "server/Answer.h"

#include <functional>
#include <string>

namespace game {

/// The way of every command: into its envelope, then to the emulator or, signed, to the game server, and its reply
/// back. Nothing on this way has an owner, because a reply must reach the save even when its asker has gone.
class CommandPath {
public:
    enum Mode {
        EMULATOR_NO = -1,        ///< the game server; a failure is a lost connection
        EMULATOR_OPTIONALLY = 0, ///< the emulator; a failure is one here, too
        EMULATOR_ONLY = 1,       ///< the emulator; only the caller hears of a failure
    };
    static constexpr double COMMAND_TIMEOUT = 15'000;
    static constexpr const char* COMMAND_AUTH = "auth"; ///< the one command that may come before authentication

    /// Who hears how a performed command ended.
    struct Answers {
        Answer<const Value&> onDone;
        OnError onError;
        /// Makes the answer out of the merged reply; one that is not true-valued fails the command.
        std::function<Value(const Value& reply)> respCheck;
    };
    using OnReply = Answer<const std::string&>;

    CommandPath() = delete;

    /// Runs the command and merges its reply.
    static Promise<Value> performServerCommand(const std::string& command, const Value& params, Mode mode,
                                               Answers answers = {});
    /// Sends it to the game server and hands over the reply as it is. A refusal comes inside the call. Without
    /// `onError`, a failure sets the lost-network mark.
    static void sendCommand(const std::string& command, const Value& params, OnReply onDone, OnError onError = {},
                            double timeoutMs = 0);
    /// The same for a command whose reply is only merged.
    static void sendAndMerge(const std::string& command, const Value& params = {}, OnError onError = {});

    static void cancelCurrentRequests();
    /// Has that network's next command carry the whole save. Local networks have no server to tell.
    static void setSocNetLost(const std::string& network);
};

} // namespace game
