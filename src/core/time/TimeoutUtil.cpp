#include "core/time/TimeoutUtil.h"

#include "engine/base/RunState.h"
#include "engine/time/App.h"
#include "engine/time/Engine.h"

namespace game {

void TimeoutUtil::timeout(double frames, std::function<void()> handler, Object* owner) {
    TimeoutUtil& util = runState<TimeoutUtil>();
    util._queue.push_back({frames, {std::move(handler), owner}});
    app().on(App::FRAME, &util, &TimeoutUtil::onFrame);
}

void TimeoutUtil::clearQueue() {
    for (Entry& entry : runState<TimeoutUtil>()._queue)
        entry.done = true;
}

/// A handler may queue more, which waits for the next frame, or clear the queue.
void TimeoutUtil::onFrame() {
    if (!engine().running())
        return;
    const double step = BASE_FPS / engine().frameRate();
    for (size_t index = 0, count = _queue.size(); index < count; ++index) {
        Entry& entry = _queue[index];
        if (entry.framesLeft > 0)
            entry.framesLeft -= step;
        else if (!std::exchange(entry.done, true))
            std::exchange(entry.handler, {})();
    }
    std::erase_if(_queue, [](const Entry& entry) { return entry.done; });
    if (_queue.empty())
        app().off(App::FRAME, this, &TimeoutUtil::onFrame);
}

} // namespace game
