#pragma once

#include "ui/controls/LabelButton.h"

namespace game {

/// The button that connects a social network. Until the first connection it wears a badge that promises coins.
class ConnectButton : public LabelButton {
public:
    /// The setting that is true until then.
    static constexpr const char* FR_CN_FB_NAME = "firstConnectFb";
    static constexpr int BONUS_COINS = 10;

    explicit ConnectButton(DisplayObject* container, ClickCallback callback = {});

    /// Reads the setting again.
    void updateStateButton();

protected:
    void initialize() override;
};

} // namespace game
