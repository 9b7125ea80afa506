#pragma once

#include "engine/formats/Value.h"
#include "ui/dialogs/DialogRequest.h"

namespace game {

struct OfferStepsData {
    Value steps; ///< a list of an offer's steps, as its service sent them
};

namespace Dialogs {
inline constexpr DialogKey<OfferStepsData> PopupOffersQuests{"PopupOffersQuests"};
inline constexpr DialogKey<OfferStepsData> PopupOfferRewards{"PopupOfferRewards"};
inline constexpr DialogKey<OfferStepsData> PopupCrosspromoNewCongrat{"PopupCrosspromoNewCongrat"};
inline constexpr DialogKey<> PopupCrosspromoNewBanner{"PopupCrosspromoNewBanner"};
inline constexpr DialogKey<> PopupCrosspromo{"PopupCrosspromo"};
inline constexpr DialogKey<> PopupPromoKnobelMix{"PopupPromoKnobelMix"};
inline constexpr DialogKey<> PopupPromoWisteraMix{"PopupPromoWisteraMix"};
} // namespace Dialogs

} // namespace game
