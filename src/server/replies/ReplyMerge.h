#pragma once

#include "engine/formats/Value.h"
#include "server/Answer.h"

#include <optional>
#include <string>

namespace game {

/// Where every answer ends, whether it comes from the game server, the save backend or the device itself: the player's
/// fields go into the current save, and then every field goes to the model that owns it (ReplyFields).
class ReplyMerge {
public:
    struct Result {
        explicit operator bool() const { return !reply.isNull(); }

        Value reply = nullptr;            ///< null when nothing was merged
        std::optional<std::string> error; ///< the text of an error reply
    };

    ReplyMerge() = delete;

    static Result parseResponse(const std::string& response);
    static Result processResponseObject(const Value& data, bool notFromNet = false);
    /// For a change made on the device: merges a reply that holds only this user.
    static void mergeUser(const Value& user) { processResponseObject(Value::object({{"user", user}}), true); }

    /// Opens the forced-update dialog when the reply, an object or its JSON, asks for that.
    static bool checkUrgentDialog(const Value& data);
    /// Whether the text is a reply at all, and not one that tells of an error.
    static bool isAccepted(const std::string& response);
    /// Called once, when a reply confirms a building order. It replaces the one that waits.
    static void setBuildCallback(OnDone callback);
};

} // namespace game
