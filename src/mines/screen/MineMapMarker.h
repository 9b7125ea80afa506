#pragma once

#include "core/Prelude.h"
#include "engine/display/Button.h"

#include <string>

namespace game {

class AssetStores;
class LevelParams;

/// The button of one of a mine's five levels: its number, its kind, its stars, and the shine of the newest. Whether it
/// is open is decided once, when it is made.
class MineMapMarker : public eng::Button {
public:
    /// The registry holds the packs "Points" and "AnimPoint".
    MineMapMarker(LevelParams& level, AssetStores& assets);
    ~MineMapMarker() override;
    void dispose() override;

    int numberLevel() const { return _numberLevel; }
    bool levelOpen() const { return _levelOpen; }
    /// Of its picture alone, in the parent's coordinates.
    Rect face() const;

    // While the avatar is on its way here, it looks closed.
    void setOffState();
    void updateTextures();

    // Its stars.
    /// They come in anew.
    void updateLastStars() { placeStars(true); }
    void clearLastStars();

    // Drawing the eye.
    /// Sparks, for a second; a call within that adds none.
    void blink();
    void initLevelPulseContainer();
    void removeLevelPulseContainer();

protected:
    void made() override;

private:
    Ref<Texture> texture(std::string_view name) const;
    void placeStars(bool animate);
    void addNumber();
    void burst();

    Weak<AssetStores> _assets;
    int _numberLevel;
    int _shownNumber;
    std::string _gameType;
    bool _levelOpen;
    Ref<Sprite> _stars;
    Ref<DisplayObject> _shine;
    int _blinkEnd = 0; ///< the timer
};

} // namespace game
