#pragma once

#include "core/Prelude.h"
#include "engine/base/Callback.h"
#include "engine/base/Dispatcher.h"

#include <functional>
#include <vector>

namespace game {

/// Delayed calls counted in frames of a 30th of a second, whatever the real frame rate. They stand still while the
/// engine is stopped.
class TimeoutUtil : public Object {
public:
    static constexpr double BASE_FPS = 30;

    /// The call comes in the frame after the duration has run out.
    static void timeout(double frames, std::function<void()> handler,
                        Object* owner = nullptr); ///< nothing here calls it
    static void clearQueue();

private:
    struct Entry {
        double framesLeft;
        Callback<> handler;
        bool done = false;
    };

    void onFrame();

    std::vector<Entry> _queue;
};

} // namespace game
