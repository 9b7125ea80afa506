#pragma once

/// What a tap on each button of the HUD does. Those that "lock" shut the HUD and the main map for two seconds; most are
/// refused while the map tutorial runs.
namespace game::HudActions {

// Opening a dialog.
void openMail();
void openShop();
void openFirstPurchase();
void openStarterPack();
/// False when the player is too early or offline, and the button should go.
bool openWheel();
void inviteFriends();
void openMiniMap();

// Going somewhere.
void exitMine();
void goHome();
void goToPlayer();

/// False when the settings must stay as they are.
bool mayToggleSettings();

} // namespace game::HudActions
