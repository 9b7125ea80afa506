#pragma once

#include "widgets/dialog/KitDialog.h"

namespace game {

/// Tells a player without a social network what a login brings. When it may come is LoginOffer's rule; the coins that
/// it promises are the game server's to give.
class PopupFBLogin : public KitDialog {
public:
    PopupFBLogin();

private:
    void onConstructComplete() override;
    void onShowComplete() override;
    void onSocClickHandler() override;
};

} // namespace game
