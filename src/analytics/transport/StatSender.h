#pragma once

#include "core/config/IStorageService.h"
#include "core/net/BaseProvider.h"
#include "engine/formats/Value.h"
#include "engine/time/Promise.h"

#include <deque>
#include <string>

namespace game {

/// The queue of one statistics service. Records wait in it until the server has taken them, across runs if need be.
/// At most one request is under way, and failures make it wait longer and longer, so a dead address costs next to
/// nothing and never keeps the game's own requests waiting.
class StatSender : public Object {
public:
    static constexpr size_t MAX_RECORDS = 1000; ///< beyond it the oldest go
    static constexpr double REQUEST_TIMEOUT_MS = 10'000;
    static constexpr double FIRST_RETRY_MS = 5000;
    static constexpr double LONGEST_RETRY_MS = 300'000;
    static constexpr double STORE_DELAY_MS = 20'000; ///< a record that goes out sooner never touches the disk
    static constexpr double STORE_DELAY_PER_RECORD_MS = 300;

    /// Puts what earlier runs have left before what has come so far, and begins to send. Both outlive the sender.
    void start(IStorageService& storage, BaseProvider& network);

protected:
    /// `name` is its key in the storage. It waits `gatherMs` for further records, and sends up to `batchSize` at once.
    StatSender(std::string name, size_t batchSize, double gatherMs)
        : _name(std::move(name)), _batchSize(batchSize), _gatherMs(gatherMs) {}

    void enqueue(Value record);
    /// Hands a list of records to the server.
    virtual Promise<std::string> deliver(const Value& batch) = 0;

private:
    void dropOverflow();
    void sendAfter(double ms);
    void send();
    void onDelivered();
    void onFailed(const std::string& reason);
    void onNetworkChange();
    void storeSoon();
    void store();

    std::string _name;
    size_t _batchSize;
    double _gatherMs;
    IStorageService* _storage = nullptr; ///< none before the start
    BaseProvider* _network = nullptr;

    std::deque<Value> _records;
    bool _sending = false;
    size_t _underWay = 0; ///< how many of the first records the running request carries
    double _retryMs = FIRST_RETRY_MS;
    int _sendTimer = 0;

    int _storeTimer = 0;
    bool _storedAny = false; ///< the storage holds records
};

} // namespace game
