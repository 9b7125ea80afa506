#pragma once

#include "widgets/map/MapAvatar.h"

#include <optional>

namespace eng {
class Tween;
}

namespace game {

/// The player's chip on a map or in a mine. It wears the VIP sticker while a subscription runs, and walks from the
/// level that was won to the next one once the dialogs have closed.
///
/// A walk is requested, armed after its delay, and starts when the dialog manager next finds its queue empty: not by
/// itself, even when no dialog is open, unless the dialogs were gone before the delay was over. The HUD takes no
/// touches while the chip moves.
class UserMapAvatar : public MapAvatar {
public:
    static constexpr const char* MAP_MY_AVATAR_NAME = "mapMyAvatar";
    static constexpr double WALK_SECONDS = 1;

    /// What the screen that owns the chip adds to a walk. Each may be absent.
    struct Ground {
        /// The spot at the level before the player's; none calls the walk off.
        std::function<std::optional<Point>()> previousSpot;
        std::function<void()> onWalkStart;
        std::function<void()> onWalkEnd; ///< after the walk's own callback
    };

    /// The chip as every screen shows it: in "Frame", with the player's photo, and untouchable.
    static Ref<UserMapAvatar> ofPlayer(AssetStores* assets);

    UserMapAvatar(std::string frameName, AssetStores* assets);
    ~UserMapAvatar() override;
    void dispose() override;

    /// Replaces a walk that has not started. Without a delay it waits for checkGo(). With `setPrevious` the chip first
    /// jumps to the ground's `previousSpot`.
    void goTo(int x, int y, int delayMs = 0, std::function<void()> onArrival = {}, bool setPrevious = true);
    /// Arms the walk that was requested. A change of the login network drops it.
    void checkGo();

    Ground ground;

protected:
    void made() override;

private:
    struct Walk {
        Point target;
        std::function<void()> onArrival;
    };

    void updateVip();
    void onDialogsGone();
    void onDelayOver();
    void disarm();
    void start();
    void arrive(const std::function<void()>& onArrival);

    Ref<DisplayObject> _vip;
    Walk _requested;
    Ref<Tween> _motion;
    int _delay = 0;            ///< the timer
    bool _dialogsGone = false; ///< during the delay
};

} // namespace game
