#pragma once

#include "engine/formats/Value.h"
#include "ui/dialogs/DialogRequest.h"

namespace game {

struct OfferStepsData {
    Value steps; ///< a list of steps of offers, as their service sent them
};

struct OfferRewardData {
    Value step; ///< one of those, whose prize is due
};

namespace Dialogs {
inline constexpr DialogKey<> PopupOffersQuests{"PopupOffersQuests"};
inline constexpr DialogKey<OfferRewardData> PopupOfferRewards{"PopupOfferRewards"};
inline constexpr DialogKey<OfferStepsData> PopupCrosspromoNewCongrat{"PopupCrosspromoNewCongrat"};
inline constexpr DialogKey<> PopupCrosspromoNewBanner{"PopupCrosspromoNewBanner"};
inline constexpr DialogKey<> PopupCrosspromo{"PopupCrosspromo"};
inline constexpr DialogKey<> PopupPromoKnobelMix{"PopupPromoKnobelMix"};
inline constexpr DialogKey<> PopupPromoWisteraMix{"PopupPromoWisteraMix"};
} // namespace Dialogs

} // namespace game
