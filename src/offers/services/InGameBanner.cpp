/*
 * Requests a banner for the player's audience and keeps its show rules and advert.
 */
#include "offers/services/InGameBanner.h"

namespace game {

void InGameBanner::init(const InGameBannerVO& parameters, const std::string& storePrefix) {
    _store = storePrefix;
    request(parameters.bannerUrl, "get/", parameters.audience.toQuery(), [this](const Value& reply) {
        const Value banner = reply["banner"];
        if (!banner.isObject())
            return log("info", "no banner");
        _rules = ShowRules(banner);
        _advert = make<Advert>(banner);
        // Set when the picture has come, not with the reply, so a banner without a picture does
        // not count as answered here.
        _advert->load([this] { _hasAnswered = true; });
    });
}

} // namespace game
