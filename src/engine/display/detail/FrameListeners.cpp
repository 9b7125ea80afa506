/*
 * Passes the frame event to the listeners in the order of their tokens, those of the stage first.
 * remove() only empties an entry, so places do not shift under a running raise(); the next one
 * sweeps it out.
 */
#include "engine/display/detail/FrameListeners.h"

#include <algorithm>

namespace eng {

void FrameListeners::add(DisplayObject& object, Token token) {
    _entries.push_back({token, &object});
}

void FrameListeners::remove(Token token) {
    // The binary search relies on add() being given rising tokens.
    const auto found = std::partition_point(_entries.begin(), _entries.end(),
                                            [token](const Entry& entry) { return entry.token < token; });
    if (found != _entries.end() && found->token == token)
        found->object.reset();
}

void FrameListeners::raise(DisplayObject& stage, double seconds, Token newest) {
    if (_entries.empty())
        return;
    std::erase_if(_entries, [](const Entry& entry) { return !entry.object; });
    for (const bool ofStage : {true, false})
        for (size_t i = 0; i < _entries.size() && _entries[i].token <= newest; ++i) {
            // Read by index, as a handler that adds a listener may move the entries in memory.
            DisplayObject* object = _entries[i].object;
            if (!object || !object->onStage() || (object == &stage) != ofStage)
                continue;
            const Ref<DisplayObject> held = object;
            Event event(DisplayObject::FRAME, false, false, seconds);
            event.target = object;
            object->deliverTo(_entries[i].token, event);
        }
}

} // namespace eng
