/*
 * Supplies what the dialogs of offers share: the frame with its one action, the row of prizes and
 * the sentence for a step. Subclasses call buildFrame() and showPrizes() while they are being
 * built, and pass on to the base afterwards.
 */
#include "offers/dialogs/OfferDialog.h"

#include "engine/display/Image.h"
#include "player/catalog/ShopListItems.h"

namespace game {

void OfferDialog::buildFrame(std::string_view titleToken, std::string_view buttonToken, Action action) {
    setToken("tfTitle", titleToken);
    closeButton();
    lockable(labelButton("ButtonAccept", LangManager::get(buttonToken), std::move(action)));
}

void OfferDialog::showPrizes(const std::string& parent, const std::vector<PrizeVO>& prizes) {
    const auto iconOf = [this](const PrizeVO& prize) -> Ref<DisplayObject> {
        if (prize.kind == PrizeVO::Kind::Booster)
            return make<Image>(ShopListItems::getBoosterById(prize.booster)->iconTexture());
        // A kind that is neither a booster nor coins gets the icon of a life.
        return picture(prize.kind == PrizeVO::Kind::Coins ? "coins_sale" : "icon_life");
    };
    // Each place is visited, also the unused ones, because they must be hidden. Two prizes fill
    // Prize1 and Prize2 and hide Prize3; a fourth prize would have no place.
    for (size_t i = 0; i < PRIZE_PLACES; ++i) {
        const std::string place = concat(parent, "Prize", i + 1);
        showNode(place, i < prizes.size());
        if (i < prizes.size()) {
            putPicture(place + ".ContainerImage", iconOf(prizes[i]));
            setText(place + ".tfCount", concat("x", prizes[i].count));
        }
    }
}

std::string OfferDialog::questOf(const StepsVO& step) {
    return step.isInstall ? LangManager::get("promo_quest_install") : LangManager::get("promo_quest_level", step.count);
}

void OfferDialog::onClose() {
    playClick();
    KitDialog::onClose();
}

} // namespace game
