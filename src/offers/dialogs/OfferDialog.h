#pragma once

#include "offers/services/OfferRecords.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

/// The frame of the dialogs of offers and promotions: a title, the cross, and one button that leads on.
class OfferDialog : public KitDialog {
protected:
    static constexpr size_t PRIZE_PLACES = 3;

    /// With the node of its layout.
    explicit OfferDialog(const char* node) : KitDialog({.pack = DialogPacks::PREFAIL, .node = node}) {}

    void buildFrame(std::string_view titleToken, std::string_view buttonToken, Action action);
    /// Fills "Prize1" to "Prize3" below `parent` ("" or a path with its dot), and hides those that are left over.
    void showPrizes(const std::string& parent, const std::vector<PrizeVO>& prizes);
    /// "Reach level 5"
    static std::string questOf(const StepsVO& step);

    void onClose() override;
    void onLoginChanged() override { leave(); } ///< it was about the player before
};

} // namespace game
