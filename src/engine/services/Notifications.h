#pragma once

#include "engine/base/Dispatcher.h"
#include "engine/formats/Value.h"
#include "engine/time/Promise.h"

#include <string>
#include <vector>

namespace eng {

struct Notification {
    int id = 0;
    double seconds = 0; ///< from its scheduling
    std::string text;
    Value data;
};

/// Messages that the system shows while the game is not in front.
class Notifications : public Dispatcher {
public:
    // The data of both is a `Notification`.
    static constexpr std::string_view RECEIVED = "received"; ///< one fell due while the game was in front
    static constexpr std::string_view RESUMED = "resumed";   ///< the player came back through one

    struct PushRegistration {
        std::string token;
    };

    virtual bool supported() = 0;

    /// Replaces one of the same id.
    virtual void schedule(int id, double seconds, const std::string& text, const Value& data) = 0;
    virtual void cancel(int id) = 0;
    virtual void cancelAll() = 0;
    virtual std::vector<Notification> scheduled() const = 0;

    virtual Promise<PushRegistration> registerPush() = 0;
};

} // namespace eng
