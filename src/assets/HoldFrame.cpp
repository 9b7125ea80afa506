#include "assets/HoldFrame.h"

#include "core/log/Log.h"
#include "engine/base/Error.h"
#include "engine/time/App.h"

#include <memory>

namespace game {

namespace {

struct HeldCall {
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
    Error origin{""};
    Token subscription = 0;
};

} // namespace

void holdFrame(std::function<void()> callback, int countFrame, Object* owner) {
    if (!callback)
        return;
    const auto held = std::make_shared<HeldCall>(HeldCall{std::move(callback), countFrame});
    held->subscription = app().on(App::FRAME, owner, [held] { held->onFrame(); });
}

} // namespace game
