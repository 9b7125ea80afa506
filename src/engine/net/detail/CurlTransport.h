#pragma once

#include "engine/net/HttpCall.h"

#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>
#include <vector>

namespace eng {

class CurlTransfer;

/// The network: one thread that drives all transfers through libcurl, and reports to `Http` through the loop.
class CurlTransport {
public:
    CurlTransport();
    ~CurlTransport();

    void start(int transfer, HttpCall call);
    /// Harmless for one that has ended or is not known.
    void cancel(int transfer);

private:
    struct Order {
        int transfer;
        std::optional<HttpCall> call; ///< none cancels
    };

    void give(Order order);

    // On the thread.
    void run(const std::stop_token& stop);
    void takeOrders();
    void noteFinished();
    /// True when the transfer has ended.
    bool report(int number, CurlTransfer& transfer);
    int longestSleepMs() const;

    void* _multi;
    std::mutex _mutex;
    std::vector<Order> _orders;                              ///< under the mutex
    std::map<int, std::unique_ptr<CurlTransfer>> _transfers; ///< the thread's own
    std::jthread _thread;
};

} // namespace eng
