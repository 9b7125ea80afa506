/*
 * Chains requests so that the next one starts only when the one before it has settled. load()
 * wraps the SimpleLoader call in a function and queues it with a result of its own. The queue runs
 * its head, removes it, settles its result and then starts the next.
 */
#include "core/net/SequentialLoader.h"

#include "core/net/SimpleLoader.h"
#include "engine/base/RunState.h"
#include "engine/formats/Value.h"

#include <deque>
#include <functional>

namespace game {
namespace {

/// The head of the queue is the running request.
class Queue : public Object {
public:
    using Start = std::function<Promise<std::string>()>;

    Promise<std::string> add(Start start) {
        const Deferred<std::string> result;
        _entries.push_back({std::move(start), result});
        // A size of 1 means that the queue was empty, so no running request is there to start this
        // entry later.
        if (_entries.size() == 1)
            startHead();
        return result.promise();
    }

    int length() const { return static_cast<int>(_entries.size()); }

private:
    struct Entry {
        Start start;
        Deferred<std::string> result;
    };

    void startHead() {
        if (_entries.empty())
            return;
        // Settling runs no handler at once, so nobody can add a request between the removal and the next start.
        _entries.front().start().then(
            [this](const std::string& body) {
                takeHead().resolve(body);
                startHead();
            },
            [this](const std::string& reason) {
                takeHead().reject(reason);
                startHead();
            },
            this);
    }

    // Copies the result before pop_front() destroys the entry that holds it.
    Deferred<std::string> takeHead() {
        const Deferred<std::string> result = _entries.front().result;
        _entries.pop_front();
        return result;
    }

    std::deque<Entry> _entries;
};

} // namespace

Promise<std::string> SequentialLoader::load(const std::string& url, const Value& params, const std::string& method,
                                            double timeoutMs) {
    // Captured by value, since the call may run long after the caller's arguments are gone. The
    // time-out counts from that call, so waiting in the queue does not use it up.
    return runState<Queue>().add([=] { return SimpleLoader::load(url, params, method, timeoutMs); });
}

Promise<std::string> SequentialLoader::load(const std::string& url, const Ref<HttpRequest>& request,
                                            const std::string& method, double timeoutMs) {
    return runState<Queue>().add([=] { return SimpleLoader::load(url, request, method, timeoutMs); });
}

int SequentialLoader::length() {
    return runState<Queue>().length();
}

} // namespace game
