#pragma once

#include "shop/lives/LivesReturn.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "widgets/dialog/KitDialog.h"
#include "widgets/dialog/PriceButton.h"

namespace game {

/// Four ways to lives: asking friends, a refill or the amulet of life for coins, and one life for a video. What follows
/// it is up to LivesReturn; its own detours, through the coin shop and the friends, leave that for later.
class PopupBuyLifes : public DialogOf<BuyLifesData, KitDialog> {
public:
    static constexpr const char* LOG_CH = "[PopupBuyLifes]";

    PopupBuyLifes();

    /// With all lives the two purchases stay locked.
    void enableBtnDialog(bool enabled) override;

private:
    void onConstructComplete() override;
    void onShowComplete() override;
    void addOffer(std::string_view path, int item);
    void showPlayer();
    void checkButtons();

    // The ways.
    void onAskLivesClick();
    void buy(int item);
    void updateVideoOffer();
    void onVideoOfferClick();
    void onChangedHandler() override;
    void onLoginChanged() override { showPlayer(); }

    void onClose() override;
    void finish(LivesReturn::Finish how);

    std::vector<Ref<PriceButton>> _offers;
    bool _areButtonsEnabled = true;
};

} // namespace game
