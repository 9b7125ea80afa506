#pragma once

#include "offers/dialogs/OfferDialog.h"
#include "ui/dialogs/requests/OfferDialogs.h"

namespace game {

/// The prizes of one finished step. They are given however it is closed, and the next step that is owed follows.
class PopupOfferRewards : public DialogOf<OfferRewardData, OfferDialog> {
public:
    PopupOfferRewards() : DialogOf("PopupOfferRewards") {}

private:
    void onData() override;
    void onConstructComplete() override;
    void onHideComplete() override;
};

} // namespace game
