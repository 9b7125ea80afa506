#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <vector>

namespace eng {

/// The reports of outside work that wait for the next turn. Any thread posts; the loop sleeps on it.
class Inbox {
public:
    using Reports = std::vector<std::function<void()>>;

    void post(std::function<void()> report);
    bool hasReports() const { return _hasReports.load(std::memory_order_relaxed); }
    /// Changes an empty list for all that has arrived.
    void takeInto(Reports& reports);
    /// Returns when there is a report, or after that long.
    void wait(double ms);

private:
    std::mutex _mutex;
    std::condition_variable _arrived;
    Reports _reports;
    std::atomic<bool> _hasReports = false; ///< spares a quiet turn the lock
};

} // namespace eng
