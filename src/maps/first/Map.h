#pragma once

#include "maps/first/MapFocus.h"
#include "maps/first/MapScene.h"

#include <cstdint>

namespace game {

class LevelTaps;
class MapCamera;
class MapCloud;
class MapGestures;
class MapLocations;
class PlayerWay;
class WitchAnimation;

/// The map of the first world: the player's home and up to sixteen locations in one sprite that scrolls and zooms. It
/// is built anew for each visit, and shows the player's level as it was then.
///
/// It brings its parts to life and speaks for them. MapScene has the layers, MapLocations and MapCloud fill them,
/// MapCamera moves it all for MapGestures and MapFocus, LevelTaps starts levels, and PlayerWay shows what follows a
/// win.
class Map : public Sprite, public FirstMapFace {
public:
    static constexpr const char* LOG_CH = "[Map]";

    static constexpr double LOCK_MS = 2000;

    /// None while another screen is shown.
    static Map* getInstance();
    // A frozen map is one flat picture that takes no touches. Without a map neither does anything.
    static void freezeMap();
    static void unfreezeMap();

    explicit Map(ScreenTable::Ready onReady);
    ~Map() override;
    void dispose() override;

    // For the shell and the HUD.
    DisplayObject& scenery() override { return *this; }
    AssetManagerZip* assets() const override { return _scene.assets; }
    void showLevel(int level) override;
    void onLoggedOut() override;
    bool hasHomeLocation() const override { return bool(_scene.home); }
    void timeoutLockMap() override;
    bool isMapFreeze() const override { return !touchable(); }
    void goToPlayer() override { _focus.goToCurrentLevel(false, true); }
    void goToHome() override { _focus.goToHome(false); }

    // For the mines, the home and the tutorials.
    Sprite& view() override { return *this; }
    bool isLoaded() const override { return _way != nullptr; }
    AssetManagerZip* mineAssets() const override { return _mineAssets; }
    void updateLocationsProgress() override;
    ScreenRef<HomeLocationFace> homeLocation() const override { return _scene.home; }
    ScreenRef<MapMineFace> getMineByID(int mineId) const override { return _scene.getMineByID(mineId); }
    DisplayObject* returnImageLevels(int level) const override {
        return getMapLevelByID(level);
    } ///< nothing here calls it
    std::string typeLevel(int level) const override;
    void setWitchVisible(bool visible) override;
    bool touchableMap() const override { return touchable(); }
    void setTouchableMap(bool touchable) override;
    bool mapIsMoved() const override;
    void setMapIsMoved(bool moved) override;
    bool isDragging() const override;
    void goToBuild(std::string_view name, bool now) override { _focus.goToBuild(name, now); }
    void mapGoToMine(int mineId, bool now, int shift) override { _focus.mapGoToMine(mineId, now, shift); }
    void mapGoToCurrentMine(bool now) override; ///< nothing here calls it
    void mapGoToHomelocation(const HomeView& how) override { _focus.mapGoToHomelocation(how); }
    void setMinScale() override;
    void setMapFreeze(bool frozen) override;
    void startNextLevel() override;
    void waitingForHomeLocation() override; ///< nothing here calls it

    /// Lays the clouds anew.
    void updateClouds();
    MapLevel* getMapLevelByID(int level) const { return _scene.getMapLevelByID(level); }
    /// Everywhere: the player can drag it back from a place whose art is missing.
    bool hits(Point local) override;

protected:
    void made() override;

private:
    // Becoming ready, in this order. The clouds may be built before or after the locations.
    void onPacksLoaded();
    void addWitch();
    void onAllLocationsReady();
    void announceWhenWhole();
    void startFirstLevelIfDue();

    ScreenTable::Ready _onReady; ///< until it was called
    std::int64_t _startMs = 0;
    MapScene _scene;
    Ref<AssetManagerZip> _mineAssets;
    Ref<MapCamera> _camera;
    MapFocus _focus;
    Ref<MapGestures> _gestures;
    Ref<LevelTaps> _taps;
    Ref<MapLocations> _locations;
    Ref<MapCloud> _clouds;
    Ref<PlayerWay> _way;        ///< none until the packs are loaded
    Ref<WitchAnimation> _witch; ///< none on the first level
    bool _isLocationReady = false;
    bool _isWaitingForTutorial = false;
};

} // namespace game
