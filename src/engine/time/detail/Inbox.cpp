/*
 * Carries reports from other threads to the loop under one mutex, with a condition variable to
 * wake it.
 */
#include "engine/time/detail/Inbox.h"

namespace eng {

void Inbox::post(std::function<void()> report) {
    const std::lock_guard lock(_mutex);
    _reports.push_back(std::move(report));
    _hasReports = true;
    _arrived.notify_one();
}

void Inbox::takeInto(Reports& reports) {
    const std::lock_guard lock(_mutex);
    _reports.swap(reports);
    _hasReports = false;
}

void Inbox::wait(double ms) {
    if (ms <= 0)
        return;
    std::unique_lock lock(_mutex);
    // The condition is checked before sleeping, so a report posted just before is not missed, and
    // a spurious wake-up goes back to waiting.
    _arrived.wait_for(lock, std::chrono::duration<double, std::milli>(ms), [this] { return !_reports.empty(); });
}

} // namespace eng
