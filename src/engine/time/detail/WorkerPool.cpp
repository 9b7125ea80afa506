/*
 * Jobs wait in one queue under a mutex. Each added job starts one more thread until the maximum is
 * reached, and the threads take jobs from the front and run them with the mutex released.
 * Finishing lets the queue run dry and joins the threads; a later job starts new ones.
 */
#include "engine/time/detail/WorkerPool.h"

namespace eng {

void WorkerPool::add(std::function<void()> job) {
    const std::lock_guard lock(_mutex);
    _jobs.push_back(std::move(job));
    if (_threads.size() < _maxThreads)
        _threads.emplace_back([this] { work(); });
    _changed.notify_one();
}

void WorkerPool::dropWaiting() {
    const std::lock_guard lock(_mutex);
    _jobs.clear();
}

void WorkerPool::finish() {
    {
        const std::lock_guard lock(_mutex);
        _finishing = true;
    }
    _changed.notify_all();
    for (std::thread& thread : _threads)
        thread.join();
    _threads.clear();
    _finishing = false;
}

void WorkerPool::work() {
    for (;;) {
        std::unique_lock lock(_mutex);
        _changed.wait(lock, [this] { return _finishing || !_jobs.empty(); });
        // Tested instead of the flag, so that jobs still waiting at the finish are done first.
        if (_jobs.empty())
            return;
        const std::function<void()> job = std::move(_jobs.front());
        _jobs.pop_front();
        lock.unlock();
        job();
    }
}

} // namespace eng
