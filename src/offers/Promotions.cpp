/*
 * Starts the offer and banner services from the server's settings and lets the game's moments
 * reach them. initCrossPromo() creates each service whose address is set, and their callbacks open
 * dialogs through OffersHelper. onMirelWorldReady() first releases what was held during a level,
 * then counts a visit for each service and lets at most one of them show its dialog by itself.
 * _canShowPromo carries that single permission from the start of the services to the map.
 */
#include "offers/Promotions.h"

#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "core/text/LangManager.h"
#include "offers/BannerPanel.h"
#include "offers/OffersHelper.h"
#include "offers/dialogs/PopupPromo.h"
#include "player/User.h"
#include "state/CurrentNetwork.h"
#include "state/ServerSettings.h"
#include "state/SharedManager.h"
#include "ui/dialogs/requests/OfferDialogs.h"

namespace game {
namespace {

// A level other than "error" or "warn" is logged as information.
void logOfService(std::string_view source, std::string_view level, const std::string& text) {
    const std::string line = concat("(", source, " ", level, " ", text, ");");
    if (level == "error")
        Log::e("[Main]", line);
    else if (level == "warn")
        Log::w("[Main]", line);
    else
        Log::i("[Main]", line);
}

// A pending dialog would be dropped by show(), so it is left out before the counter moves.
// Otherwise the service would count a show that the player never gets.
void countAndShow(PromoService& service, const DialogRequest& dialog) {
    if (OffersHelper::isPending(dialog.id))
        return;
    service.incrementShoPromoCounter();
    OffersHelper::show(dialog);
}

void offerInit() {
    const std::string userId = OffersHelper::getUserId(), mobileUserId = OffersHelper::getUserId(true);
    // The token for business is a secret.
    Log::i("[Main]", "::offerInit", CurrentNetwork::isFb() ? "(hidden)" : userId, mobileUserId);
    // Without an id no service is started, and one that is left from an earlier start is ended.
    if (userId.empty())
        return OffersHelper::setOffers(nullptr);

    const auto offers = make<Offers>();
    // Stored before init(), because checkRewards() in the callback finds the service through
    // OffersHelper.
    OffersHelper::setOffers(offers);
    offers->callbackFunctionInit = [] {
        Log::i("[Main]", "::Offers - callbackFunctionInit");
        OffersHelper::checkRewards();
    };
    // A plain reference is enough, as the service owns this callback. A Ref would make the service
    // hold itself and keep it from being freed.
    offers->callbackFunction = [&service = *offers] {
        Log::i("[Main]", "::Offers - callbackOffer");
        countAndShow(service, Dialogs::PopupOffersQuests);
    };
    offers->callbackFunctionLog = logOfService;

    const ServerSettings& settings = serverSettings();
    const SocApiUser* profile = player().socData();
    Audience audience = Audience::ofPlayer();
    // A player without a social profile is sent with sex 0, and the key below ends in "0":
    // application 7 on a network "ab" gives "Keltora_7_ab_0".
    audience.sex = profile ? Value(profile->sex).toInt() : 0;
    offers->init({settings.CROSS_PROMO_OFFER_URL, settings.CROSS_PROMO_OFFER_APP_ID, userId, audience, mobileUserId},
                 concat("Keltora_", settings.CROSS_PROMO_OFFER_APP_ID, "_", CurrentNetwork::network(), "_",
                        profile ? profile->network_id : "0"),
                 LangManager::currentLanguageName());
}

void inGameBannerInit() {
    const auto banner = make<InGameBanner>();
    OffersHelper::setBanner(banner);
    // As with the offers, the callback belongs to the service and so refers to it without owning
    // it.
    banner->callbackFunction = [&service = *banner] { countAndShow(service, Dialogs::PopupCrosspromoNewBanner); };
    banner->callbackFunctionLog = logOfService;
    banner->init({serverSettings().CROSS_PROMO_BANNER_URL, Audience::ofPlayer()}, SharedManager::KEY_COOKIES);
}

} // namespace

// One try covers the whole body: when the offers throw, the banner is not started either. The
// error is logged and reported, and the caller goes on.
void Promotions::initCrossPromo() try {
    if (!serverSettings().CROSS_PROMO_OFFER_URL.empty())
        offerInit();
    if (!serverSettings().CROSS_PROMO_BANNER_URL.empty())
        inGameBannerInit();
    // Each completed start gives the map one more dialog; a start that throws leaves the flag as
    // it was.
    _canShowPromo = true;
} catch (const std::exception& error) {
    Log::e("[Main]", "crosspromo error", error);
    Autolog::sendLogToServer("crosspromo error", error);
}

void Promotions::showConfiguredBanner() {
    // The banner opens once in a run. Until it has been shown, each call may try again.
    if (!serverSettings().BANNER_ENABLED || BannerPanel::isShowed())
        return;
    Log::i("[Main]", "Banner Enabled Show");
    BannerPanel::show(serverSettings().BANNER_DATA);
}

void Promotions::onMirelWorldReady() {
    // Every visit counts as a show, also one that shows nothing.
    const auto visit = [this](PromoService* service, const DialogRequest& dialog) {
        if (!service || !service->initialised())
            return;
        service->incrementShoPromoCounter();
        // canShowPromo() is asked first, so a service that has nothing to show does not use up the
        // permission. When the banner takes it, exchange() returns false for the offers that are
        // visited next.
        if (service->canShowPromo() && std::exchange(_canShowPromo, false))
            OffersHelper::show(dialog);
    };
    // Requests from the level go ahead of those that this visit adds.
    OffersHelper::showHeld();
    visit(OffersHelper::getBanner(), Dialogs::PopupCrosspromoNewBanner);
    checkDoneOffers();
    visit(OffersHelper::getOffers(), Dialogs::PopupOffersQuests);
    // A greeting leads to its prize; one that was dropped from the queue has left the prize behind.
    if (!OffersHelper::isPending(Dialogs::PopupCrosspromoNewCongrat))
        OffersHelper::checkRewards();
}

void Promotions::checkDoneOffers() {
    OffersHelper::checkDoneOffers();
}

void Promotions::registerEvent(std::string_view trigger) {
    // Either service may be absent; the event goes to those that exist.
    if (Offers* offers = OffersHelper::getOffers())
        offers->registerEvent(trigger);
    if (InGameBanner* banner = OffersHelper::getBanner())
        banner->registerEvent(trigger);
}

bool Promotions::isAllowed(DialogId dialog) const {
    return PopupPromo::isAllowed(dialog);
}

bool Promotions::isAllowedAfterWin() const {
    // After a win only PopupCrosspromo is considered, and only on Facebook.
    return CurrentNetwork::isFb() && isAllowed(Dialogs::PopupCrosspromo);
}

} // namespace game
