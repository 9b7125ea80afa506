#pragma once

#include "offers/services/Advert.h"
#include "offers/services/PromoService.h"

namespace game {

/// The client of the banner service, which has at most one advert for the player.
class InGameBanner : public PromoService {
public:
    InGameBanner() : PromoService("InGameBanner") {}

    /// It is initialised once there is a banner and its picture has come. `storePrefix` names the local store.
    void init(const InGameBannerVO& parameters, const std::string& storePrefix);
    Advert* advert() const { return _advert; }

private:
    const ShowRules* rules() const override { return _hasAnswered ? &_rules : nullptr; }

    Ref<Advert> _advert;
    ShowRules _rules;
};

} // namespace game
