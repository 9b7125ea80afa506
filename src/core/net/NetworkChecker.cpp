/*
 * Finds out whether the internet can be reached by requesting a ping address, and tells those who
 * wait or listen. One Prober in the run state serves all the static functions. A check joins the
 * probe in flight or starts one; probe either refuses at once or sends the request, and whichever
 * of status, completion, error or time limit comes first goes through finish to settle. There the
 * status is stored, events are raised, the shared promise is settled and the next round is timed.
 */
#include "core/net/NetworkChecker.h"

#include "core/log/Log.h"
#include "engine/base/RunState.h"
#include "engine/net/HttpEvent.h"
#include "engine/net/HttpRequest.h"
#include "engine/time/Clock.h"

#include <algorithm>
#include <optional>

namespace game {
namespace {

constexpr int ACCEPTED_STATUSES[] = {200, 202, 204, 205, 206};

/// Listeners of its events may ask for checks and start probes, so each step reads the state anew.
class Prober : public Dispatcher {
public:
    // All callers who ask before the result share one promise and one request.
    Promise<bool> check(bool showPopup) {
        if (!_pending)
            _pending.emplace();
        // Taken first: a probe that is refused settles the check at once.
        const Promise<bool> result = _pending->promise();
        // A quiet check that joins must not take back the popup that an earlier caller asked for.
        _popupWanted = _popupWanted || showPopup;
        if (!_request)
            probe();
        return result;
    }

    void probe() {
        stopProbing();
        // The first two refusals repeat the last known status, since nothing new was learned; the
        // other two mean offline. If the checker is switched off while online, a waiting check
        // therefore resolves with true.
        if (!enabled)
            refuse(online, "Checker Disabled");
        else if (!autoCheck && !_pending)
            refuse(online, "Auto Check Disabled");
        else if (url.empty())
            refuse(false, "No Ping URL Set");
        else if (isNetworkReachable && !isNetworkReachable())
            refuse(false, "Network Unreachable");
        else
            send();
    }

    std::string url = NetworkChecker::DEFAULT_PING_URL;
    std::function<bool()> isNetworkReachable;
    bool enabled = true;
    bool autoCheck = true;
    bool online = false;

private:
    void refuse(bool status, const std::string& reason) {
        Log::w(NetworkChecker::LOG_CH, "Aborted Open Stream", reason);
        settle(status, reason);
    }

    void send() {
        _request = make<HttpRequest>(url);
        _request->idleTimeoutMs = NetworkChecker::REQUEST_IDLE_TIMEOUT;
        _request->on(HttpEvent::STATUS, this, &Prober::onStatus);
        _request->on(HttpEvent::COMPLETE, this, [this] { finish(true, {}); });
        _request->on(HttpEvent::IO_ERROR, this, &Prober::onError);
        _request->on(HttpEvent::SECURITY_ERROR, this, &Prober::onError);
        // Set before the request's own limit of the same length, so that it is the one that ends a silent probe.
        _timeLimit = after(
            NetworkChecker::CHECK_TIMEOUT, [this] { onTimeout(); }, this);
        try {
            _request->send();
        } catch (const std::exception& error) {
            Log::e(NetworkChecker::LOG_CH, "Error Open Stream", error);
            finish(false, "Error Open Stream");
        }
    }

    void onStatus(HttpEvent& event) {
        Log::i(NetworkChecker::LOG_CH, "Stream Status", event, event.code);
        // A code of 0 decides nothing, and the probe waits for another event. Any other code
        // settles it without waiting for the body: 204 means online, 404 offline although a server
        // answered.
        if (event.code != 0)
            finish(std::ranges::count(ACCEPTED_STATUSES, event.code) > 0, concat("Status ", event.code));
    }

    void onError(HttpEvent& event) {
        const std::string reason = event.type == HttpEvent::IO_ERROR ? "IO Error" : "Security Error";
        Log::i(NetworkChecker::LOG_CH, "Stream", reason, event, event.message);
        finish(false, reason);
    }

    void onTimeout() {
        Log::i(NetworkChecker::LOG_CH, "Stream Request Timeout");
        finish(false, "Request Timeout");
    }

    void finish(bool status, const std::string& reason) {
        // Stopped before anyone is told, so that a listener who asks for a new check starts a
        // fresh probe instead of joining the finished one.
        stopProbing();
        settle(status, reason);
    }

    void stopProbing() {
        discard(_request);
        cancel(_timeLimit);
        cancel(_recheck);
    }

    void settle(bool status, const std::string& reason) {
        // The new status is stored before the events, so listeners already read it. As online
        // starts out false, a first probe that fails raises neither CHANGE nor CONNECTION_LOST.
        if (std::exchange(online, status) != status) {
            Log::i(NetworkChecker::LOG_CH, "Changed Internet Available Status", status, reason);
            emit(NetworkChecker::CHANGE);
            emit(status ? NetworkChecker::CONNECTION_AVAILABLE : NetworkChecker::CONNECTION_LOST);
        }
        // An online result leaves the wish standing, so a later recheck that fails still raises
        // the popup.
        if (!status && std::exchange(_popupWanted, false))
            emit(NetworkChecker::CONNECTION_LOST_POPUP);
        // Taken out before it is settled, so that a check asked for in response gets a new promise
        // and not the settled one.
        if (const auto pending = std::exchange(_pending, std::nullopt))
            status ? pending->resolve(true) : pending->reject(reason);
        // A listener above may have caused a refusal, whose own settle has already timed a
        // recheck; without this, two would run. The switches are read only now because a listener
        // may have changed them too.
        cancel(_recheck);
        if (enabled && autoCheck)
            _recheck = after(
                NetworkChecker::PING_INTERVAL, [this] { check(false); }, this);
    }

    std::optional<Deferred<bool>> _pending;
    Ref<HttpRequest> _request; ///< the probe in flight
    int _timeLimit = 0;
    int _recheck = 0;
    bool _popupWanted = false; ///< until a result is offline
};

Prober& prober() {
    return runState<Prober>();
}

} // namespace

Promise<bool> NetworkChecker::checkNetwork(bool showPopup) {
    return prober().check(showPopup);
}

bool NetworkChecker::getNetworkAvailable(bool showPopup) {
    // Answers from the last result without probing. The status is read again for the return, since
    // a listener of the popup event may have changed it.
    if (showPopup && !prober().online)
        prober().emit(CONNECTION_LOST_POPUP);
    return prober().online;
}

Dispatcher& NetworkChecker::dispatcher() {
    return prober();
}

void NetworkChecker::setPingURL(const std::string& url) {
    Log::i(LOG_CH, "Set Ping URL", url);
    // A new address is tried at once, but a return to the default one waits for the next probe.
    if (std::exchange(prober().url, url) != url && url != DEFAULT_PING_URL)
        prober().probe();
}

bool NetworkChecker::enabled() {
    return prober().enabled;
}

void NetworkChecker::setEnabled(bool enabled) {
    Log::i(LOG_CH, "Set Enabled", enabled);
    // Switching off also passes through probe, which stops the request in flight and settles
    // whoever waits for it.
    if (std::exchange(prober().enabled, enabled) != enabled)
        prober().probe();
}

bool NetworkChecker::autoCheck() {
    return prober().autoCheck;
}

void NetworkChecker::setAutoCheck(bool autoCheck) {
    Log::i(LOG_CH, "Set Auto Check Enabled", autoCheck);
    // Switching off ends the rechecks. If a check is still waiting, its probe is started anew
    // instead of being refused.
    if (std::exchange(prober().autoCheck, autoCheck) != autoCheck)
        prober().probe();
}

// Starts no probe; the function is asked before the next request is sent. An empty one removes
// this test.
void NetworkChecker::setReachability(std::function<bool()> isNetworkReachable) {
    prober().isNetworkReachable = std::move(isNetworkReachable);
}

} // namespace game
