#pragma once

#include "offers/services/Advert.h"
#include "widgets/dialog/OverlayCard.h"

namespace game {

/// The banner of the configuration, over the whole game and in no queue. A tap opens its link.
class BannerPanel : public OverlayCard {
public:
    /// When the player passes the banner's filters, and its picture comes while a map is still shown.
    static void show(const Value& banner);
    /// In this run.
    static bool isShowed();

    explicit BannerPanel(Ref<Advert> advert);

private:
    void onConstructComplete() override;

    Ref<Advert> _advert;
};

} // namespace game
