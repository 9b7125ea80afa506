#pragma once

#include "ui/controls/BaseButton.h"

namespace game {

class Booster;
class ButtonFace;
class HintContainer;

/// The button of one booster in a level: its picture with the player's count, or a plus when none is owned. Until the
/// player has reached its level it is grey, takes no click and tells that level in a tooltip.
class BoosterButton : public BaseButton {
public:
    /// Without a record it stays inert.
    BoosterButton(DisplayObject* container, ClickCallback callback, Booster* booster);
    ~BoosterButton() override;

    /// While the tutorial teaches it, it shows neither count nor plus.
    void setTutorialMode();
    void clearTutorialMode();
    /// Shows the count and the price as they are now.
    void updateCount();
    int shownPrice() const { return _shownPrice; }
    /// In the present language.
    void updateHint();
    void changeStates(State state) override;

private:
    void initialize() override;
    void destroy() override;
    void onTouchHandler(TouchEvent& event) override;
    void addImage();

    Ref<Booster> _booster;
    Ref<HintContainer> _hintContainer;
    Ref<ButtonFace> _face;
    int _shownPrice = 0;
    bool _unlocked = false;
    bool _tutorialMode = false;
};

} // namespace game
