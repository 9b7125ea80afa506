// Offers and cross-promotion.
#include "showroom/Sample.h"
#include "ui/dialogs/requests/OfferDialogs.h"

namespace game {

Samples offerSamples() {
    return {};
}

} // namespace game
