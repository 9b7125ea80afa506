#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace eng {

/// Threads that take jobs in the order of adding. They are started as they are needed.
class WorkerPool {
public:
    explicit WorkerPool(std::size_t maxThreads) : _maxThreads(maxThreads) {}
    ~WorkerPool() { finish(); }

    void add(std::function<void()> job);
    /// Forgets the jobs that have not begun.
    void dropWaiting();
    /// Returns when all jobs are done.
    void finish();

private:
    void work();

    std::size_t _maxThreads;
    std::vector<std::thread> _threads;
    std::mutex _mutex;
    std::condition_variable _changed;
    std::deque<std::function<void()>> _jobs;
    bool _finishing = false;
};

} // namespace eng
