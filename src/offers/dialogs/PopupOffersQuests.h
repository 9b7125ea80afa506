#pragma once

#include "offers/dialogs/OfferDialog.h"

#include <optional>

namespace game {

/// The next open steps of the current offer with their prizes, and the button that accepts it.
class PopupOffersQuests : public OfferDialog {
public:
    PopupOffersQuests() : OfferDialog("PopupOffersQuests") {}

private:
    void onData() override;
    void onConstructComplete() override;
    void showSteps();
    void accept();
    void onAnswer(bool accepted);

    std::optional<OfferVO> _offer;
};

} // namespace game
