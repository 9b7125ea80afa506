#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/formats/Value.h"

#include <functional>
#include <string>

namespace game {

/// One attempt to get onto a network: the login, the network's save, the profile and friends, the authentication.
/// It reports once. Disposing it gives it up where it stands.
class NetworkSwitch : public Object {
public:
    struct Failure {
        std::string reason;
        bool showToast = false;
    };

    NetworkSwitch(std::string network, std::function<void()> onDone, std::function<void(const Failure&)> onFailed);

    /// A local network needs no internet, and cannot fail.
    void start(bool showPopup);
    void fail(const Failure& failure);
    /// It has made its network the current one.
    bool hasLeftOldNetwork() const { return _entered; }

private:
    void logIn();
    void enter(const std::string& id, const Value& loginData);
    void authenticate();

    std::string _network;
    std::function<void()> _onDone;
    std::function<void(const Failure&)> _onFailed;
    bool _entered = false;
};

} // namespace game
