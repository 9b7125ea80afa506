#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

#include <vector>

namespace eng {
class DisplayObject;
class Sprite;
} // namespace eng

namespace game {

class GUIView;

/// The player's picture at the start of the star bar, and once more riding at the end of its fill.
class LevelAvatarBar : public Object {
public:
    static constexpr double DURATION_OF_ANIMATE_PROGRESS = 0.5;

    explicit LevelAvatarBar(GUIView& screen);
    ~LevelAvatarBar() override;

    /// Shows the rider, and has it ride to where that much of the bar is left.
    void movePlayerOnProgressBar(double unfilled);
    /// What is left where its ride begins; it covers the fill behind it.
    static double startOfRide();
    /// Back to the start.
    void reset();
    void setBossMode();
    void setBossWinnerBonusMode();
    void updateVipSticker();

private:
    void made() override;
    void showPlayerIn(Sprite& container);
    void addVipSticker(Sprite& container);

    GUIView& _screen;
    Ref<Sprite> _rider;
    std::vector<Ref<DisplayObject>> _vipStickers;
    double _length = 0;
};

} // namespace game
