#pragma once

#include "core/Prelude.h"
#include "engine/time/Promise.h"

#include <functional>
#include <string>

namespace game {

/// A network of advertisers, by the name under which the platform knows it.
struct VideoProvider {
    static constexpr const char* ADCOLONY = "adcolony";
    static constexpr const char* VUNGLE = "vungle";

    std::string name;
    double priority = 0; ///< the highest is asked first
};

/// Videos that earn the player a reward.
class VideoOfferManager {
public:
    VideoOfferManager() = delete;

    static void registerProvider(VideoProvider provider);

    /// Some provider has a video ready, and none is running.
    static bool isVideoOfferAvailable();
    /// Until the owner goes, called whenever that may have changed.
    static void addChangeListener(Object& owner, std::function<void()> listener);

    /// With the game's sound paused. Resolves when the reward is earned; "Disabled" when there is no video.
    static Promise<> showVideoOffer();
    /// The notice for a dialog whose video was rejected; none when the player has closed it.
    static void showFailure(const std::string& reason);
    static bool isShowing();
};

} // namespace game
