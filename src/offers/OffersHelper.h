#pragma once

#include "offers/services/InGameBanner.h"
#include "offers/services/Offers.h"
#include "ui/dialogs/DialogRequest.h"

namespace game {

/// Keeps the two services of the current network, and opens the dialogs that follow from the offers.
class OffersHelper {
public:
    OffersHelper() = delete;

    // None until Promotions has started one. A new one ends the old.
    static Offers* getOffers();
    static void setOffers(Ref<Offers> offers);
    static InGameBanner* getBanner();
    static void setBanner(Ref<InGameBanner> banner);

    /// The device's id; on Facebook the token for business, unless `mobile`. Empty when there is none.
    static std::string getUserId(bool mobile = false);

    /// Greets the player for the steps that the current level completes.
    static void checkDoneOffers();
    static void giveGreeting(const std::vector<StepsVO>& steps);
    /// Shows the oldest prize that is owed; the dialog asks for the next.
    static void checkRewards();

    // Each dialog waits only once, and none opens over a level: there it is held until Mirel's map is ready.
    static void show(const DialogRequest& request);
    static void showHeld();
    static bool isPending(DialogId dialog);
};

} // namespace game
