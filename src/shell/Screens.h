#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <functional>

namespace game {

class AnimatedButton;
class AssetManagerZip;

// What each screen is to Display and to the rooms that may not include its class. A screen is a Sprite that also
// derives from its face, and ends by `dispose`.

/// The loading screen of the start.
class LoadingScreenFace {
public:
    /// Fades out, disposes itself and calls back; the callbacks of several calls come in order.
    virtual void hide(std::function<void()> onHidden) = 0;

protected:
    ~LoadingScreenFace() = default;
};

/// The buttons and panels over both maps and the mine.
class MapHudFace {
public:
    virtual void showUI() = 0;
    /// As a whole, and each of its lockable buttons.
    virtual void setTouchable(bool) {}
    /// Closes the drop-down of the settings.
    virtual void hideSettings() {}
    virtual void setMineState(bool inMine) = 0;
    /// Its buttons take no touch for two seconds.
    virtual void timeoutLockScreenMap() {}

    // Where a prize flies to; none until the HUD is built.
    virtual DisplayObject* coinsTarget() = 0;
    virtual DisplayObject* shopTarget() = 0;
    // For the map tutorial, and for the mine, which shows the way out; none until then, too.
    virtual DisplayObject* homeButton() { return nullptr; }
    virtual AnimatedButton* exitButton() { return nullptr; }

protected:
    ~MapHudFace() = default;
};

/// Either world map.
class WorldMapFace {
public:
    /// What the blurred cover shows when the map is left.
    virtual DisplayObject& scenery() = 0;
    /// Its own registry.
    virtual AssetManagerZip* assets() const { return nullptr; }
    /// Jumps to that level's button.
    virtual void showLevel(int /*level*/) {}
    /// The player has left the social network: the friends go, and the avatar stands on the local save's level.
    virtual void onLoggedOut() {}
    /// The main map has built the player's home, where the map tutorial leads.
    virtual bool hasHomeLocation() const { return false; }

    // Of the main map only.
    /// It takes no touch for two seconds.
    virtual void timeoutLockMap() {}
    /// It takes none now.
    virtual bool isMapFreeze() const { return false; }
    /// Glides to the player's own level, whichever was tapped last.
    virtual void goToPlayer() {}
    virtual void goToHome() {}

protected:
    ~WorldMapFace() = default;
};

/// The inside of a mine.
class MineFace {
public:
    /// Back from a win. After a level's first one the avatar walks on, as soon as the dialogs have closed.
    virtual void meGo(int wonLevel) = 0;
    /// Leaves for the main map.
    virtual void hideMineLocation() = 0;
    /// Its own registry.
    virtual AssetManagerZip* assets() const { return nullptr; }

    // For the map tutorial.
    virtual DisplayObject* firstLevelMarker() const { return nullptr; }
    /// Jumps to the building.
    virtual void mapGoToMine() {}
    /// It is gliding.
    virtual bool isDrag() const { return false; }

protected:
    ~MineFace() = default;
};

/// The screen of a level.
class GameScreenFace {
public:
    /// It has laid itself out.
    virtual bool ready() const = 0;
    /// From the beginning of the winner bonus on.
    virtual bool isLevelWon() const { return false; }
    /// As the exit button: cancels a booster, or asks whether to leave.
    virtual void exitClickHandler() = 0;
    /// The application has gone to the background.
    virtual void onDeactivate() = 0;

protected:
    ~GameScreenFace() = default;
};

/// The comic of the first start. It is a dialog, but the back key turns its page.
class ComicFace {
public:
    /// Completes the running fade at once.
    virtual void onNext() = 0;

protected:
    ~ComicFace() = default;
};

/// Holds a screen as both the things that it is.
template <class Face>
class ScreenRef {
public:
    ScreenRef() = default;
    template <class Screen>
    ScreenRef(const Ref<Screen>& screen) : _sprite(screen), _face(screen.get()) {}

    explicit operator bool() const { return _face; }
    Face* get() const { return _face; }
    Face* operator->() const { return _face; }
    Sprite* sprite() const { return _sprite; }

    /// Forgets the screen first, so that nobody finds it while it ends.
    void dispose() {
        _face = nullptr;
        discard(_sprite);
    }

private:
    Ref<Sprite> _sprite;
    Face* _face = nullptr;
};

/// How the screens are made; the application fills it in. A new screen starts to load at once, and calls `onReady`
/// once, never inside its factory and never after it was disposed. That call may dispose it.
struct ScreenTable {
    using Ready = std::function<void()>;

    std::function<ScreenRef<LoadingScreenFace>()> loadingScreen;
    std::function<ScreenRef<MapHudFace>()> mapHud;
    std::function<ScreenRef<WorldMapFace>(Ready onReady)> mirelWorld;
    std::function<ScreenRef<WorldMapFace>(Ready onReady)> mainMap;
    std::function<ScreenRef<MineFace>(Ready onReady)> mine;
    /// `onFailed` takes the place of `onReady` when the screen cannot be built.
    std::function<ScreenRef<GameScreenFace>(int level, Ready onReady, Ready onFailed)> game;

    /// Whether the mine that the player chose exists.
    std::function<bool()> hasMine;
};

ScreenTable& screenTable();

} // namespace game
