/*
 * Plays sounds on a thread of its own. The public calls only wrap their arguments in a closure and
 * queue it under the mutex; the thread takes the whole queue, runs it in order, then feeds each
 * voice and drops those that have finished. The voices and the OpenAL context are touched on that
 * thread alone, so they need no lock.
 */
#include "engine/sound/detail/AudioOutput.h"

#include "engine/base/Log.h"
#include "engine/sound/detail/Voice.h"
#include "engine/time/detail/Reports.h"

#include <AL/alc.h>

namespace eng {

namespace {

constexpr std::chrono::milliseconds FEEDING_PERIOD(25);

/// The default device with its context, current for as long as this lives.
class OpenDevice {
public:
    OpenDevice() : _device(alcOpenDevice(nullptr)), _context(_device ? alcCreateContext(_device, nullptr) : nullptr) {
        alcMakeContextCurrent(_context);
    }
    OpenDevice(const OpenDevice&) = delete;

    ~OpenDevice() {
        // A context has to be released before it is destroyed, and destroyed before its device is
        // closed.
        alcMakeContextCurrent(nullptr);
        if (_context)
            alcDestroyContext(_context);
        if (_device)
            alcCloseDevice(_device);
    }

    bool works() const { return _context; }

private:
    ALCdevice* _device;
    ALCcontext* _context;
};

} // namespace

// The thread is the last member, so the mutex, the queue and the voices exist before run() uses
// them.
AudioOutput::AudioOutput() : _thread([this] { run(); }) {}

AudioOutput::~AudioOutput() {
    std::unique_lock lock(_mutex);
    // Set under the mutex, or the thread could miss the wake between testing the flag and falling
    // asleep.
    _ending = true;
    lock.unlock();
    _wake.notify_one();
    _thread.join();
}

void AudioOutput::play(int voice, std::shared_ptr<const Bytes> file, double startMs, int repeats, double volume) {
    // The closure shares ownership of the bytes, so they outlive the caller. A voice that already
    // has this number is replaced.
    give([=, this] { _voices[voice] = std::make_unique<Voice>(file, startMs, repeats, volume); });
}

void AudioOutput::setVolume(int voice, double volume) {
    give([=, this] {
        if (const auto found = _voices.find(voice); found != _voices.end())
            found->second->setVolume(volume);
    });
}

void AudioOutput::stop(int voice) {
    give([=, this] { _voices.erase(voice); });
}

void AudioOutput::setMasterVolume(double volume) {
    give([volume] { alListenerf(AL_GAIN, static_cast<float>(volume)); });
}

void AudioOutput::give(Order order) {
    const std::lock_guard lock(_mutex);
    _orders.push_back(std::move(order));
    _wake.notify_one();
}

void AudioOutput::run() {
    const OpenDevice device;
    if (!device.works())
        postReport([] { logWarning("Sound: there is no device to play on"); });
    for (std::vector<Order> orders; awaitOrders(orders); orders.clear()) {
        if (!device.works())
            continue;
        for (const Order& order : orders)
            order();
        std::erase_if(_voices, [](const auto& entry) { return !entry.second->feed(); });
    }
    // Voices delete their OpenAL objects, which needs the context that `device` closes on return.
    _voices.clear();
}

bool AudioOutput::awaitOrders(std::vector<Order>& orders) {
    const auto isCalled = [this] { return _ending || !_orders.empty(); };
    std::unique_lock lock(_mutex);
    // Without voices there is nothing to refill, so the thread sleeps until it is called.
    if (_voices.empty())
        _wake.wait(lock, isCalled);
    else
        _wake.wait_for(lock, FEEDING_PERIOD, isCalled);
    // The caller's vector comes in empty, so the swap empties the queue, and the orders run
    // without the lock.
    orders.swap(_orders);
    return !_ending;
}

} // namespace eng
