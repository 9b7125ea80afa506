/*
 * Loads the configured advert and opens it as a card when its picture has come. show() filters by
 * player, keeps the advert in the run's state and waits for the callback. isShowed() turns true
 * only as the panel opens, so a banner that was filtered out or came too late does not count as
 * shown.
 */
#include "offers/BannerPanel.h"

#include "core/screen/Device.h"
#include "engine/base/RunState.h"
#include "player/User.h"
#include "state/ScreenState.h"

namespace game {
namespace {

// Keeps the advert alive while its picture loads, before a panel exists to own it.
struct Banner {
    Ref<Advert> coming;
    bool isShowed = false;
};

/// A filter that is missing lets everybody pass.
bool isForPlayer(const Value& banner) {
    // Position 0 is a match too; only a negative index means that the value is not listed.
    const auto lists = [&](const char* filter, const std::string& ours) {
        return banner[filter].isNone() || banner[filter].indexOf(ours) >= 0;
    };
    const bool hasPaid = player().is_paid != User::UNPAID;
    // Without "payers" the player's own state is compared with itself and passes. With "payers"
    // false, a player who has paid is turned away.
    return banner["payers"].orElse(hasPaid).truthy() == hasPaid &&
           (banner["min_days"].isNone() || player().dayAfterRegister() >= banner["min_days"].toNumber()) &&
           lists("countries", player().country) && lists("platforms", Device::platform());
}

} // namespace

void BannerPanel::show(const Value& banner) {
    if (!isForPlayer(banner))
        return;
    Banner& state = runState<Banner>();
    state.coming = make<Advert>(banner);
    state.coming->load([&state] {
        // The picture may come long after show(), when the player has left the map or is just
        // leaving it.
        if (!screenState().isMap() || screenState().changingScreen)
            return;
        state.isShowed = true;
        make<BannerPanel>(state.coming)->open({});
    });
}

bool BannerPanel::isShowed() {
    return runState<Banner>().isShowed;
}

BannerPanel::BannerPanel(Ref<Advert> advert)
    : OverlayCard("BannerBlank", "BannerPromoPV"), _advert(std::move(advert)) {}

void BannerPanel::onConstructComplete() {
    _advert->putInto(sprite("BannerImage"));
    button("BannerImage", [this] {
        _advert->openLink();
        answer(true);
    });
    closeButton();
    OverlayCard::onConstructComplete();
}

} // namespace game
