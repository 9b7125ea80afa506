#pragma once

#include "widgets/dialog/KitDialog.h"

namespace game {

/// Asks for the player's opinion: five stars lead to the store, fewer to a mail to the support. After either answer it
/// never comes again; RatePrompt knows when it may.
class PopupRateApp : public KitDialog {
public:
    PopupRateApp();

    static void goToRatePage();

private:
    void onConstructComplete() override;
    void onClose() override;
    void praise();
    void complain();
};

} // namespace game
