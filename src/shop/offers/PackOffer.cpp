#include "shop/offers/PackOffer.h"

#include "core/log/Log.h"
#include "core/util/Utils.h"
#include "engine/formats/Numbers.h"
#include "ui/root/PopupConnection.h"

#include <cmath>

namespace game {

double PackOffer::saleOf(double price, double oldPrice) {
    return price > 0 && oldPrice > 0 ? price / oldPrice - 1 : DEFAULT_SALE;
}

std::string PackOffer::badgeOf(double sale) {
    // Or the last bit of a quotient would turn 10 % into 9.
    constexpr double GRAIN = 1e6;
    return concat(toInt32(std::ceil(roundHalfUp(100 * sale * GRAIN) / GRAIN)), "%");
}

PackOffer::PackOffer(std::string layout, std::string noPriceError)
    : KitDialog({.pack = DialogPacks::SUNDRY, .node = std::move(layout)}), _noPriceError(std::move(noPriceError)) {}

void PackOffer::offer(std::string product, double price, double oldPrice) {
    _product = std::move(product);
    _sale = saleOf(price, oldPrice);
}

void PackOffer::onLoadComplete() {
    if (disposing())
        return KitDialog::onLoadComplete();
    const auto onPrice = [this](const std::optional<StorePrice>& price) {
        if (!price) {
            Log::w(concat("[", id(), "]"), _noPriceError);
            hide();
            return PopupConnection::show(false);
        }
        _price = *price;
        if (_price.currency.empty())
            _price.currency = CurrencyFormatter::USD;
        KitDialog::onLoadComplete();
    };
    StorePrice::ask(_product, onPrice, this);
}

void PackOffer::onConstructComplete() {
    setText("tfPrice", StorePrice{Utils::createPreviousPrice(_price.amount, _sale), _price.currency}.label());
    setText("ImageSale.txt", badgeOf(_sale) + "\r");
    KitDialog::onConstructComplete();
}

void PackOffer::onShowComplete() {
    KitDialog::onShowComplete();
    closeIfSold();
}

void PackOffer::closeIfSold() {
    // A purchase that the player is waiting for closes the dialog itself.
    if (dialogActive && !isOnOffer() && !InAppPurchaseManger::isPurchasing())
        hide();
}

} // namespace game
