/*
 * Spreads numbered jobs over one thread per core. Idle workers take the next index from a shared
 * atomic counter, while the caller waits and reports.
 */
#include "packer/Workers.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <future>
#include <iostream>
#include <thread>
#include <vector>

namespace packer {

void onAllCores(const char* title, std::size_t count, const std::function<void(std::size_t)>& job) {
    std::atomic<std::size_t> next = 0;
    const auto work = [&] {
        try {
            for (std::size_t index = next++; index < count; index = next++)
                job(index);
        } catch (...) {
            // Moves the counter to the end, so the other workers stop after their current job.
            next = count;
            throw;
        }
    };
    std::vector<std::future<void>> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (auto& worker : workers)
        worker = std::async(std::launch::async, work);
    for (auto& worker : workers) {
        while (worker.wait_for(std::chrono::seconds(5)) == std::future_status::timeout)
            std::cout << title << ": " << std::min<std::size_t>(next, count) << " of " << count << std::endl;
        // If this throws, the destructors of the remaining futures still wait for their threads,
        // which use the locals here.
        worker.get();
    }
}

} // namespace packer
