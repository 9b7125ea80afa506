#pragma once

#include "shell/CrossPromo.h"

namespace game {

/// Answers the game's moments with offers, banners and recommendations, as far as the configuration and the launch
/// name any.
class Promotions : public CrossPromo {
public:
    void initCrossPromo() override;
    void showConfiguredBanner() override;
    void onMirelWorldReady() override;
    void checkDoneOffers() override;
    void registerEvent(std::string_view trigger) override;

    bool isAllowed(DialogId dialog) const override;
    bool isAllowedAfterWin() const override;

private:
    bool _canShowPromo = true; ///< the map shows one dialog by itself for each start of the services
};

} // namespace game
