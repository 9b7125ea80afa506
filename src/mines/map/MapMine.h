#pragma once

#include "widgets/map/MapParts.h"
#include "widgets/map/TapWatch.h"

namespace eng {
class DelayedCall;
}

namespace game {

class MineHint;
class MineHintLocked;
class MineHintProgress;
class MineHintWheel;

/// The building of a mine on the first world's map: a ruin until the player has passed its level, then the way into
/// the mine. A bubble above it tells how the mine stands; the bubbles lie on the map itself, over every location.
class MapMine : public Sprite, public MapMineFace {
public:
    static constexpr const char* LOG_CH = "[MapMine]";

    enum class HintState {
        None = 1, ///< the player has not come far enough on the map
        Locked,   ///< the mine's own levels are not all won
        Wait,     ///< the wheel cools down
        Wheel,    ///< a free spin is due
    };

    /// A long press on that building has begun; none: it has ended.
    static void setCurrentMineHover(MapMineFace* mine);

    MapMine(Sprite& location, MineData& model);
    ~MapMine() override;
    void dispose() override;

    void addStateImgs(std::vector<Ref<DisplayObject>> images) override;
    void addObjectAbove() override;
    void setState(int state) override;
    void updateHintState() override;
    void addClickListener() override;

    int id() const override;
    int levelToUnlock() const override;
    int statesNum() const override;
    DisplayObject* hintWheel() const override;
    HintState currentState() const { return _state; }

    bool tutorialLock = false; ///< a tap does not enter the mine

protected:
    void made() override;

private:
    // The bubbles.
    void checkLoadAssets();
    void buildHints(AssetManagerZip& assets);
    bool hasHints() const { return _progressHint; }
    void showTexts();
    void applyState(HintState state);
    void checkCooldown();
    void showProgress(double lift);
    void updateBar();
    int mineLevel() const;
    void placeOverlay();
    void beginHover();
    void endHover();

    // Touches.
    bool isUnlocked() const;
    void onTouch(TouchEvent& event);
    void onTap();
    void openMine();
    void onWheelTouch(TouchEvent& event);
    void showWheel();

    Sprite& _location;
    Ref<MineData> _model;
    Ref<Sprite> _objectMine = make<Sprite>(); ///< holds the pictures

    HintState _state = HintState::None;
    Ref<Sprite> _overlay;
    Ref<MineHint> _levelHint;
    Ref<MineHintLocked> _lockedHint;
    Ref<MineHintWheel> _wheelHint;
    Ref<MineHintProgress> _progressHint;
    Ref<DelayedCall> _cooldown;
    int _packChecks = 0;

    TapWatch _tap;
    TapWatch _wheelTap;
};

} // namespace game
