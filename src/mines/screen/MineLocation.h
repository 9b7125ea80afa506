#pragma once

#include "shell/Screens.h"
#include "ui/view/GUIView.h"
#include "widgets/map/TapWatch.h"

#include <vector>

namespace game {

class LevelParams;
class MineGround;
class MineMapMarker;
class UserMapAvatar;

/// The screen of one mine: a picture as high as the screen that scrolls sideways, with the five levels, the avatar on
/// the newest, and the building that opens the wheel. The HUD lies over it and has the way out.
///
/// It is made anew for every visit, also after each of its levels. A mine whose art is missing becomes ready all the
/// same, so that the player can leave.
class MineLocation : public GUIView, public MineFace {
public:
    static constexpr const char* MINE_IS_READY = "mineIsReady";

    /// The one that the player chose, as MineController has it.
    static Ref<MineLocation> ofCurrentMine(ScreenTable::Ready onReady);
    static bool hasCurrentMine();
    /// Opens the dialog that starts a level, over the mine.
    static void startLevelInfo(int level);

    /// Layout and pack are called "LocationMine_" and a number.
    MineLocation(std::string locationName, int mineId, std::vector<Ref<LevelParams>> levels,
                 ScreenTable::Ready onReady);
    ~MineLocation() override;
    void dispose() override;

    void meGo(int wonLevel) override;
    void hideMineLocation() override;
    AssetManagerZip* assets() const override { return assetManager(); }

    DisplayObject* firstLevelMarker() const override;
    void mapGoToMine() override;
    bool isDrag() const override;

protected:
    void made() override;

private:
    // Becoming ready.
    void onLoaded();
    void onConstructComplete() override;
    void placeBackground();
    void placeMarkers();
    void placeBuilding();
    void takePlaceOf(const std::string& placeholder, DisplayObject& button, double width);
    void addAvatar();
    void showWayOut();

    // The player's progress.
    int newestIndex() const;
    bool isCompleted() const;
    Point spotOver(const MineMapMarker& marker) const;
    void goToNewest();
    void onArrival(MineMapMarker& from, MineMapMarker& to);

    // Touches.
    void onTouch(TouchEvent& event);
    void onLevelClicked(MineMapMarker& marker, TouchEvent& event);
    void onMineClicked();

    int _mineId;
    int _locationId;
    std::vector<Ref<LevelParams>> _levels;
    ScreenTable::Ready _onReady;
    double _artScale = 1; ///< from the layout's pixels to the screen's

    Ref<MineGround> _ground;
    std::vector<Ref<MineMapMarker>> _markers;
    Ref<DisplayObject> _building;
    Ref<UserMapAvatar> _avatar; ///< none in a mine that is completed
    TapWatch _markerTap;
    int _nextLevelTimer = 0;
};

} // namespace game
