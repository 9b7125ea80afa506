#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/formats/Value.h"

#include <functional>
#include <string>

namespace game {

/// One attempt to get onto a network: the login, the profile and friends, the network's save, the authentication.
/// It reports once. Disposing it gives it up where it stands.
class NetworkSwitch : public Object {
public:
    struct Failure {
        std::string reason;
        bool showToast = false;
    };

    NetworkSwitch(std::string network, std::function<void()> onDone, std::function<void(const Failure&)> onFailed);

    /// A local network needs no internet, and cannot fail.
    void start(bool checkNetwork, bool showPopup);
    void fail(const Failure& failure);
    /// It has made its network the current one.
    bool hasLeftOldNetwork() const { return _entered; }
    /// After a failure on a network that had no save: forgets the copy that it got, which would only grow stale.
    void dropBorrowedSave() const;

private:
    void logIn();
    void enter(const Value& loginData);
    void claimSave() const;
    void becomePlayer() const;
    void authenticate();

    std::string _network;
    std::function<void()> _onDone;
    std::function<void(const Failure&)> _onFailed;
    bool _entered = false;
    bool _hadSave = true;
};

} // namespace game
