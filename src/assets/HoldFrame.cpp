#include "assets/HoldFrame.h"

#include "core/log/Log.h"
#include "engine/base/Error.h"
#include "engine/time/App.h"

namespace game {

namespace {

struct HeldCall : Object {
    HeldCall(std::function<void()> callback, int frames) : callback(std::move(callback)), framesLeft(frames) {}

    void onFrame() {
        if (--framesLeft > 0)
            return;
        app().off(subscription);
        try {
            callback();
        } catch (const std::exception& error) {
            Log::e("Error Call Callback", error, "Added From", origin.stack());
        }
    }

    std::function<void()> callback;
    int framesLeft;
    Error origin{""}; ///< only for its stack
    Token subscription = 0;
};

} // namespace

void holdFrame(std::function<void()> callback, int countFrame, Object* owner) {
    if (!callback)
        return;
    const auto held = make<HeldCall>(std::move(callback), countFrame);
    held->subscription = app().on(App::FRAME, owner, [held] { held->onFrame(); });
}

} // namespace game
