#pragma once

#include "engine/formats/Value.h"
#include "maps/common/GroundMap.h"
#include "widgets/map/PointButton.h"

#include <optional>
#include <string>

namespace eng {
class Glow;
class TextField;
} // namespace eng

namespace game {

class LevelStars;

/// The button of one level on either world map, or of a portal. Its picture tells what awaits the player there, and
/// whether they may go in. It answers no touch itself: its map listens and decides.
///
/// Its position is its middle. The number lies beside it in its parent, and follows it on and off the stage; the stars
/// and sparks go to the map's animated layer.
class MapLevel : public PointButton {
public:
    /// `id` is the level's number or a portal's label. `point` is a node of a points layout: "m" has the upper left
    /// corner, the third child the size. Layer and registry stay the map's.
    MapLevel(std::string id, Value point, Sprite* animatedLayer, AssetStores* assets);
    ~MapLevel() override;
    void dispose() override;

    // Its level. A portal has the number 0, the kind "move" and no ground.
    int numberLevel() const { return _numberLevel; }
    const std::optional<GroundMap>& groundMap() const { return _groundMap; }

    // Bringing it up to date.
    /// Opacity and number; without `withStars` the stars are hidden.
    void update(bool refreshImages = false, bool withStars = false);
    /// Frees stars and number until the next update().
    void clean();
    bool cleaned() const { return _cleaned; } ///< nothing here calls it
    bool updated() const { return _updated; } ///< nothing here calls it

    // The stars.
    void updateStar(bool animate = false);
    /// Hides those that it has, also when they are drawn again, until setHideStars(false).
    void hideStars();
    void setHideStars(bool hide) { _isHideStars = hide; }
    /// None without any.
    LevelStars* stars() const { return _stars; }

    // Drawing the eye.
    /// The shine of the player's current level. It takes the button to the top of the animated layer.
    void initLevelPulseContainer();
    void startGlowEffect(); ///< nothing here calls it
    void endGlowEffect();

    // Place and size.
    /// By the upper left corner.
    void setPosition(int left, int top);
    /// Of the picture as it is shown, without the shine.
    double imageWidth() const;
    double imageHeight() const;
    /// As the layout has it, which the first world's map goes by.
    double getWidth() const;
    double getHeight() const;

    /// Made at its first use.
    TextField& textField();
    void setVisible(bool visible) override;
    /// Changes nothing: only its parents can shut touches out.
    void setTouchable(bool touchable) override;

protected:
    void made() override;

private:
    void readLevel();
    bool looksOpen() const override;
    void takePlaceAndSize();
    void addShadow();
    void refreshNumber();
    void placeNumber();
    void takeNumberAway();
    void dropStars();
    void burst() override;
    void blurGlowTo(double blur, double seconds);

    Value _point;
    Weak<Sprite> _animatedLayer;
    int _numberLevel = 0;
    std::optional<GroundMap> _groundMap;

    Ref<TextField> _number;
    Ref<LevelStars> _stars;
    Ref<Glow> _glow;
    bool _isGlowing = false;
    bool _isHideStars = false;
    bool _cleaned = false;
    bool _updated = false;
};

} // namespace game
