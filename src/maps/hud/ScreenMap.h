#pragma once

#include "shell/Screens.h"
#include "ui/dialogs/TesselBaseDialog.h"

#include <vector>

namespace game {

class AnimatedButton;
class BaseControl;
class Button;
class CoinsPanel;
class HudRow;
class LabelCountButton;

/// The HUD over both world maps and the mine: coins, lives, and the buttons along the edges. It is made anew for each
/// visit of a map, loads by itself, and decides which buttons the player sees; HudActions has what they do.
///
/// Until it is built, calls change nothing but the mine flag and its own touchability.
class ScreenMap : public TesselBaseDialog, public MapHudFace {
public:
    static constexpr int NAVIGATION_FROM_LEVEL = 1007; ///< of Mirel's world

    /// None during a level.
    static ScreenMap* instance();

    ScreenMap();
    ~ScreenMap() override;

    // For the shell and the screens beneath it.
    void showUI() override { setVisible(true); }
    void setTouchable(bool touchable) override;
    bool hits(Point local) override;
    void timeoutLockScreenMap() override;
    void hideSettings() override;
    void setMineState(bool inMine) override;
    /// Offers "home", or else "to me"; only on the main map.
    void switchHomeBttn(bool toHome = true);

    // Its parts; none until it is built.
    DisplayObject* coinsTarget() override;
    DisplayObject* shopTarget() override;
    DisplayObject* homeButton() override;
    AnimatedButton* exitButton() override { return _exitMine; }

protected:
    void made() override;

private:
    void onConstructComplete() override;
    void onResized() override;
    void onDispose() override;

    // Building.
    bool findHolder();
    DisplayObject& part(std::string_view name);
    DisplayObject* findPart(std::string_view name);
    void bindControls();
    void subscribe();

    // What is shown.
    void showTexts();
    void updateMail();
    void updateSaleBadge();
    void updateWheelButton();
    /// The two offers.
    void updateButtonVisible();
    void onSocialNetworkChanged();
    bool isNavigationAllowed() const;

    void setControlsTouchable(bool touchable);

    std::string _holder; ///< the path of the node that holds all parts
    Ref<HudRow> _row;
    Ref<CoinsPanel> _coins;
    Ref<LabelCountButton> _mail;
    Ref<Button> _shop, _miniMap, _firstPurchase, _wheel;
    Ref<Button> _starterPack; ///< a layout may lack it
    Ref<AnimatedButton> _exitMine;
    Ref<DisplayObject> _saleBadge;
    std::vector<Ref<BaseControl>> _lockable;
    bool _inMine = false;
    bool _isScaled = false;
};

} // namespace game
