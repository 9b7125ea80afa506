// Offers and cross-promotion.
#include "engine/display/Stage.h"
#include "engine/formats/Json.h"
#include "engine/net/Http.h"
#include "engine/time/Run.h"
#include "offers/BannerPanel.h"
#include "offers/Promotions.h"
#include "showroom/Adverts.h"
#include "showroom/Company.h"
#include "showroom/Sample.h"
#include "state/ScreenState.h"
#include "state/ServerSettings.h"
#include "ui/dialogs/requests/OfferDialogs.h"

namespace game {
namespace {

/// Names the service, whose answer is that, and starts it.
void startService(std::string& address, const Value& reply) {
    address = "http://service.test/";
    http().route(address, HttpReply{.body = toBytes(writeJson(reply))});
    make<Promotions>()->initCrossPromo();
    step(500);
}

void serveOffer(const Value& offer) {
    Showroom::setOnline(); // the prize is sent along with the save
    startService(serverSettings().CROSS_PROMO_OFFER_URL, Value::object({{"offers", Value::list({offer})}}));
}

void serveLastStep() {
    Value offer = Showroom::sampleOffer();
    serveOffer(offer.set("accepted", true).set("steps", Value::list({offer["steps"][2]})));
}

/// Its prize is due, and shown as soon as the service has answered.
Sample finished(const Value& step, const char* name = "") {
    const Value offer = Showroom::sampleOffer().set("steps", Value::list({step.copy().set("state", "done")}));
    return {Dialogs::PopupOfferRewards({.step = step}), name, [offer] { serveOffer(offer); }};
}

void serveBanner() {
    startService(serverSettings().CROSS_PROMO_BANNER_URL, Value::object({{"banner", Showroom::sampleBanner()}}));
}

DisplayObject* openBannerPanel() {
    screenState().screen = MIRELWORLD_SCREEN;
    BannerPanel::show(Showroom::sampleBanner(1080, 1620));
    step(2000);
    return stage().overlay();
}

} // namespace

Samples offerSamples() {
    const Value steps = Showroom::sampleOffer()["steps"];
    return {
        {Dialogs::PopupOffersQuests, "", [] { serveOffer(Showroom::sampleOffer()); }},
        {Dialogs::PopupOffersQuests, "last step", serveLastStep},
        {Dialogs::PopupCrosspromoNewCongrat({.steps = steps})},
        finished(steps[0]),
        finished(steps[1], "three"),
        {Dialogs::PopupCrosspromoNewBanner, "", serveBanner},
        {Dialogs::PopupCrosspromo},
        {Dialogs::PopupPromoKnobelMix},
        {Dialogs::PopupPromoWisteraMix},
        {.screen = "BannerPanel", .open = openBannerPanel},
    };
}

} // namespace game
