#pragma once

#include "engine/base/Bytes.h"

#include <condition_variable>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

namespace eng {

class Voice;

/// The audio device. One thread opens it, decodes and feeds it, so no call here ever waits, and a slow frame is never
/// heard. Nothing is reported back: without a device the orders are dropped.
class AudioOutput {
public:
    AudioOutput();
    ~AudioOutput();

    void play(int voice, std::shared_ptr<const Bytes> file, double startMs, int repeats, double volume);
    // Harmless for a voice that has ended.
    void setVolume(int voice, double volume);
    void stop(int voice);

    void setMasterVolume(double volume);

private:
    using Order = std::function<void()>;

    void give(Order order);

    // On the thread.
    void run();
    /// Waits until there are orders or the voices need feeding; false at the end.
    bool awaitOrders(std::vector<Order>& orders);

    std::mutex _mutex;
    std::condition_variable _wake;
    std::vector<Order> _orders;                    ///< under the mutex
    bool _ending = false;                          ///< under the mutex
    std::map<int, std::unique_ptr<Voice>> _voices; ///< the thread's own
    std::thread _thread;
};

} // namespace eng
