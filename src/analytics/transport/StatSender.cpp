#include "analytics/transport/StatSender.h"

#include "core/log/Log.h"
#include "core/net/Reason.h"
#include "engine/time/App.h"
#include "engine/time/Clock.h"
#include "state/ScreenState.h"

#include <algorithm>

namespace game {
namespace {

constexpr int AFTER_THE_GAME = -100; ///< a listener's priority: the game reports the end of its session first

bool isNetworkProblem(std::string_view reason) {
    return reason.starts_with(Reason::NETWORK_ERROR) || reason.starts_with(Reason::IO_ERROR) ||
           reason.starts_with(Reason::TIMEOUT);
}

} // namespace

void StatSender::start(IStorageService& storage, BaseProvider& network) {
    if (_storage)
        return;
    _storage = &storage;
    _network = &network;

    const Value left = storage.load(_name);
    for (size_t i = left.isList() ? left.size() : 0; i-- > 0;)
        if (left[i].isObject())
            _records.push_front(left[i]);
    _storedAny = !left.empty();
    dropOverflow();

    network.on(BaseProvider::CHANGE, this, &StatSender::onNetworkChange);
    for (const auto leaving : {App::DEACTIVATE, App::EXITING})
        app().on(leaving, this, &StatSender::store, AFTER_THE_GAME);
    storeSoon();
    sendAfter(_gatherMs);
}

void StatSender::enqueue(Value record) {
    _records.push_back(std::move(record));
    dropOverflow();
    storeSoon();
    sendAfter(_gatherMs);
}

void StatSender::dropOverflow() {
    while (_records.size() > MAX_RECORDS) {
        _records.pop_front();
        if (_underWay > 0)
            --_underWay;
    }
}

void StatSender::sendAfter(double ms) {
    if (_network && _network->available() && !_sending && !_records.empty() && !pending(_sendTimer))
        _sendTimer = after(
            ms, [this] { send(); }, this);
}

void StatSender::send() {
    _sending = true;
    _underWay = std::min(_batchSize, _records.size());
    Value batch = Value::list();
    for (size_t i = 0; i < _underWay; ++i)
        batch.push(_records[i]);
    deliver(batch).then([this] { onDelivered(); }, [this](const std::string& reason) { onFailed(reason); }, this);
}

void StatSender::onDelivered() {
    for (; _underWay > 0; --_underWay)
        _records.pop_front();
    _sending = false;
    _retryMs = FIRST_RETRY_MS;
    storeSoon();
    if (_records.empty() && !screenState().isGame())
        store(); // nothing that has arrived stays on the disk to be sent again
    sendAfter(0);
}

void StatSender::onFailed(const std::string& reason) {
    _sending = false;
    _underWay = 0;
    if (isNetworkProblem(reason))
        Log::w("[StatSender]", _name, "Network Problem, Records Waiting", _records.size());
    if (reason == Reason::CANCEL || reason == Reason::INTERNAL_ERROR)
        return;
    sendAfter(_retryMs);
    _retryMs = std::min(2 * _retryMs, LONGEST_RETRY_MS);
}

void StatSender::onNetworkChange() {
    cancel(_sendTimer);
    sendAfter(0);
}

/// Writing a long queue takes a frame or two. So it is done the more rarely the longer it is, and never in a level.
void StatSender::storeSoon() {
    if (!_storage || pending(_storeTimer))
        return;
    const double delayMs = STORE_DELAY_MS + STORE_DELAY_PER_RECORD_MS * static_cast<double>(_records.size());
    _storeTimer = after(
        delayMs, [this] { screenState().isGame() ? storeSoon() : store(); }, this);
}

void StatSender::store() {
    cancel(_storeTimer);
    if (_records.empty() && !_storedAny)
        return;
    _storage->save(_name, Value::listOf(_records));
    _storedAny = !_records.empty();
}

} // namespace game
