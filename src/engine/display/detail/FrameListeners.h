#pragma once

#include "engine/display/DisplayObject.h"

#include <vector>

namespace eng {

/// All who listen to "frame" on display objects, in the order of adding, so that a frame need not walk the tree.
class FrameListeners {
public:
    void add(DisplayObject& object, Token token);
    void remove(Token token);
    /// Those of the stage first. Listeners newer than `newest` wait for the next frame.
    void raise(DisplayObject& stage, double seconds, Token newest);

private:
    struct Entry {
        Token token;
        Weak<DisplayObject> object; ///< none: to be swept out
    };

    std::vector<Entry> _entries; ///< by token
};

} // namespace eng
