#include "device/VideoOfferManager.h"

#include "core/log/Log.h"
#include "core/net/Reason.h"
#include "core/sound/SoundManager.h"
#include "engine/base/RunState.h"
#include "engine/services/Services.h"
#include "engine/services/Video.h"
#include "state/AppState.h"
#include "ui/root/PopupConnection.h"

#include <algorithm>

namespace game {
namespace {

/// Sends Video::CHANGE for the platform's changes and for its own.
struct Videos : Dispatcher {
    void made() override { services().video().on(Video::CHANGE, this, &Videos::announce); }
    void announce() { dispatch(Event(Video::CHANGE)); }

    const VideoProvider* firstAvailable() const {
        const auto found = std::ranges::find_if(
            providers, [](const VideoProvider& provider) { return services().video().available(provider.name); });
        return running || found == providers.end() ? nullptr : &*found;
    }

    void setRunning(bool isRunning) {
        running = isRunning;
        SoundManager::pause(running || appState().deactivated);
    }

    std::vector<VideoProvider> providers; ///< the highest priority first
    bool running = false;
};

} // namespace

void VideoOfferManager::registerProvider(VideoProvider provider) {
    Log::i("[VideoOfferManager]", "Register Provider", provider.name, provider.priority);
    std::vector<VideoProvider>& providers = runState<Videos>().providers;
    providers.push_back(std::move(provider));
    std::ranges::stable_sort(providers, std::greater(), &VideoProvider::priority);
}

bool VideoOfferManager::isVideoOfferAvailable() {
    return runState<Videos>().firstAvailable();
}

void VideoOfferManager::addChangeListener(Object& owner, std::function<void()> listener) {
    runState<Videos>().on(Video::CHANGE, &owner, std::move(listener));
}

Promise<> VideoOfferManager::showVideoOffer() {
    Videos& videos = runState<Videos>();
    const VideoProvider* provider = videos.firstAvailable();
    if (!provider) {
        const Deferred<> refused;
        refused.reject(Reason::DISABLED);
        return refused.promise();
    }
    Log::i("[VideoOfferManager]", "Show Video", provider->name);
    videos.setRunning(true);
    const Promise<> shown = services().video().show(provider->name);
    const auto end = [&videos] {
        videos.setRunning(false);
        videos.announce();
    };
    shown.then(end, end, &videos);
    return shown;
}

void VideoOfferManager::showFailure(const std::string& reason) {
    if (reason != Reason::CANCEL)
        PopupConnection::show(false);
}

bool VideoOfferManager::isShowing() {
    return runState<Videos>().running;
}

} // namespace game
