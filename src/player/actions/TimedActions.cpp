#include "player/actions/TimedActions.h"

#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "core/time/AppTimer.h"
#include "player/PlayerHost.h"
#include "player/catalog/Catalogs.h"

#include <algorithm>

namespace game {
namespace {

constexpr std::int64_t TICK_MS = 1000;

} // namespace

void TimedActions::made() {
    _timer = make<Timer>(TICK_MS);
    _timer->on(Timer::TIMER, this, &TimedActions::countDown);
}

Promise<> TimedActions::load() {
    if (_pendingLoad)
        return *_pendingLoad;
    NetworkChecker::dispatcher().off(NetworkChecker::CHANGE, this, &TimedActions::reload);
    const auto waitForInternet = [this] {
        NetworkChecker::dispatcher().on(NetworkChecker::CHANGE, this, &TimedActions::reload);
    };
    if (!NetworkChecker::getNetworkAvailable() || !playerHost().callMobileServer) {
        waitForInternet();
        const Deferred<> ended;
        ended.resolve();
        return ended.promise();
    }
    const auto takeReply = [this](const Value& reply) {
        _pendingLoad.reset();
        if (!reply["actions"].isNone())
            replaceBy(reply["actions"]);
    };
    const auto takeFailure = [this, waitForInternet] {
        _pendingLoad.reset();
        waitForInternet();
    };
    _pendingLoad = playerHost().callMobileServer(_method).then(takeReply, takeFailure, this);
    return *_pendingLoad;
}

void TimedActions::replaceBy(const Value& actions) {
    _timer->reset();
    _entries.clear();
    for (const Value& action : valuesById(actions)) {
        if (action.isObject())
            _entries.push_back(action);
        else
            Log::w(_method, "Empty Action Not Added");
    }
    if (!_entries.empty())
        _timer->start();
    changed();
}

void TimedActions::countDown() {
    const double elapsed = std::max(appTimer() - _lastTickMs, TICK_MS) / 1000.0;
    _lastTickMs = appTimer();
    bool oneHasEnded = false;
    for (Value action : _entries) {
        const double timeLeft = action["timeleft"].toNumber();
        if (timeLeft <= 0)
            continue;
        action.set("timeleft", std::max(timeLeft - elapsed, 0.0));
        oneHasEnded |= timeLeft <= elapsed;
    }
    if (oneHasEnded)
        load().then([this] { removeEnded(); }, nullptr, this);
}

void TimedActions::removeEnded() {
    const auto removed = std::erase_if(_entries, [this](const Value& action) {
        const bool ended = action["timeleft"].looseEquals(0);
        if (ended)
            Log::i(_method, "Removed Action", action);
        return ended;
    });
    if (removed > 0)
        changed();
}

} // namespace game
