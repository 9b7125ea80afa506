#pragma once

#include "offers/dialogs/OfferDialog.h"
#include "ui/dialogs/requests/OfferDialogs.h"

namespace game {

/// Congratulates on a finished step of an offer. The prize follows it.
class PopupCrosspromoNewCongrat : public DialogOf<OfferStepsData, OfferDialog> {
public:
    PopupCrosspromoNewCongrat() : DialogOf("PopupPromo") {}

private:
    void onConstructComplete() override;
    void onHideComplete() override;
};

} // namespace game
