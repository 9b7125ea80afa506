#pragma once

#include "shell/Display.h"
#include "widgets/map/MapParts.h"

#include <string>
#include <string_view>

namespace game {

/// What the first world's map is to the mines, the home and the tutorials.
class FirstMapFace : public WorldMapFace {
public:
    /// On the event bus when its locations are built, and on its sprite once its clouds are, too.
    static constexpr const char* MAP_IS_READY = "onMapReady";

    /// How to look at the home's grounds.
    struct HomeView {
        bool now = false;
        bool up = false;
        bool down = false;
        bool right = false;
        int shift = 0;
    };

    /// None while another screen is shown.
    static FirstMapFace* current() { return dynamic_cast<FirstMapFace*>(Display::mainMap()); }

    /// The sprite that scrolls. What is added to it lies above everything; the events of a MapTutorialEvent go here.
    virtual Sprite& view() = 0;
    /// Its own packs are there; among them is "BuildAnimation".
    virtual bool isLoaded() const = 0;
    /// The pack "HintMine", which may still be loading.
    virtual AssetManagerZip* mineAssets() const = 0;
    /// A location has loaded some more.
    virtual void updateLocationsProgress() = 0;

    // What is on it; empty for what is not.
    virtual ScreenRef<HomeLocationFace> homeLocation() const = 0;
    virtual ScreenRef<MapMineFace> getMineByID(int mineId) const = 0;
    /// A level's button and its game type. The last button stands in for a level that has none.
    virtual DisplayObject* returnImageLevels(int level) const = 0;
    virtual std::string typeLevel(int level) const = 0;
    virtual void setWitchVisible(bool visible) = 0;

    // Touches.
    virtual bool touchableMap() const = 0;
    virtual void setTouchableMap(bool touchable) = 0;
    /// The touch that is on it has dragged it. Who ignores a tap for that reason clears the mark.
    virtual bool mapIsMoved() const = 0;
    virtual void setMapIsMoved(bool moved) = 0;

    // Moving. Unless `now` is set it glides, by a `shift`th of the way each frame (a fifth for 0). At the end of every
    // move GameEvent::TUTORIAL_MAP_MOVED goes out on displayDispatcher().
    /// It is gliding.
    virtual bool isDragging() const = 0;
    virtual void goToBuild(std::string_view name, bool now = false) = 0;
    /// Without such a mine it returns to where it was.
    virtual void mapGoToMine(int mineId, bool now = false, int shift = 0) = 0;
    virtual void mapGoToCurrentMine(bool now = false) = 0;
    virtual void mapGoToHomelocation(const HomeView& how) = 0;
    virtual void setMinScale() = 0;
    /// While it is set, every move is refused.
    virtual void setMapFreeze(bool frozen) = 0;

    // For the tutorials.
    /// Opens the start of the player's level.
    virtual void startNextLevel() = 0;
    /// Covers the screen until the map is ready; then tutorialState().tutorialIsReady is called.
    virtual void waitingForHomeLocation() = 0;

protected:
    ~FirstMapFace() = default;
};

} // namespace game
