#pragma once

#include "core/Prelude.h"
#include "engine/base/Error.h"
#include "engine/base/Object.h"

#include <functional>
#include <string>

namespace game {

/// The clock of a DeferredTimeout, apart from the type of its value. While it runs it lives by itself.
class Deadline : public Object {
public:
    explicit Deadline(std::function<void(const std::string& error)> onExpired) : _onExpired(std::move(onExpired)) {}

    /// Starts the time anew; a negative one leaves it stopped.
    void set(double ms, std::string error);
    void pause();
    /// After a pause, the whole time runs again.
    void resume();
    /// For good: every later call is ignored.
    void end();

    void setCheckRestart(std::function<bool()> check);

private:
    void start();
    void stop();
    void expire();
    bool wantsRestart();

    std::function<void(const std::string&)> _onExpired; ///< none once it has ended
    std::function<bool()> _checkRestart;
    Error _origin{"made here"}; ///< only for its stack
    std::string _error;
    double _delayMs = 0;
    int _timer = 0;
    bool _paused = false;
};

} // namespace game
