#pragma once

#include "offers/dialogs/OfferDialog.h"
#include "offers/services/Advert.h"

namespace game {

/// The advert of the banner service.
class PopupCrosspromoNewBanner : public OfferDialog {
public:
    PopupCrosspromoNewBanner() : OfferDialog("PopupPromoBanner") {}

private:
    void onData() override;
    void onConstructComplete() override;

    Ref<Advert> _advert;
};

} // namespace game
