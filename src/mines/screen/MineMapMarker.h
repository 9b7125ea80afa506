#pragma once

#include "ui/effects/particles/ParticleManager.h"
#include "widgets/map/PointButton.h"

namespace game {

class LevelParams;

/// The button of one of a mine's five levels: its number, its kind, its stars, and the shine of the newest. Whether it
/// is open is decided once, when it is made.
class MineMapMarker : public PointButton {
public:
    /// Tells the level its `mineLevelNumber`. The registry holds the packs "Points" and "AnimPoint".
    MineMapMarker(LevelParams& level, AssetStores& assets);
    ~MineMapMarker() override;
    void dispose() override;

    int numberLevel() const { return _numberLevel; }
    bool levelOpen() const { return _levelOpen; }
    /// Of its picture alone, in the parent's coordinates.
    Rect face() const;

    // Its stars.
    /// They come in anew.
    void updateLastStars() { placeStars(true); }
    void clearLastStars();

    /// The shine of the newest level.
    void initLevelPulseContainer();

protected:
    void made() override;

private:
    bool looksOpen() const override;
    void burst() override { ParticleManager::throwSparks(parent(), face()); }
    void placeStars(bool animate);
    void addNumber();

    int _numberLevel;
    int _shownNumber;
    bool _levelOpen;
    Ref<Sprite> _stars;
};

} // namespace game
