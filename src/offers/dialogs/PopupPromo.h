#pragma once

#include "offers/dialogs/OfferDialog.h"

namespace game {

/// Recommends another game, once for an installation. It is PopupCrosspromo, PopupPromoKnobelMix or
/// PopupPromoWisteraMix, by the id that it is opened with.
class PopupPromo : public OfferDialog {
public:
    /// It has never been shown, and the launch has brought its link.
    static bool isAllowed(DialogId dialog);

    PopupPromo() : OfferDialog("PopupPromo") {}

private:
    void onConstructComplete() override;
};

} // namespace game
