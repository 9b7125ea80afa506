#pragma once

#include "shop/StorePurchase.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

/// A dialog that sells one product of the store, once, beside a crossed-out earlier price and its discount. It is
/// built when the store has named its price; without one it closes with the notice of a lost connection.
class PackOffer : public KitDialog {
public:
    static constexpr double DEFAULT_SALE = -0.3;

    /// A negative share: -0.5 is half off.
    static double saleOf(double price, double oldPrice);
    /// "-50%"
    static std::string badgeOf(double sale);

    /// `layout` is a node of the offers' pack; `noPriceError` goes into the log.
    PackOffer(std::string layout, std::string noPriceError);

    void onShowComplete() override;

protected:
    /// Before the packs are loaded, with the catalog's prices: they give the discount.
    void offer(std::string product, double price, double oldPrice);
    const std::string& product() const { return _product; }
    const StorePrice& price() const { return _price; }

    void onLoadComplete() override;
    /// Shows the earlier price and the discount.
    void onConstructComplete() override;

    /// False once the player has it.
    virtual bool isOnOffer() const = 0;
    /// For whenever that may have changed: a purchase can arrive after its time-out, or from an earlier run.
    void closeIfSold();

private:
    std::string _noPriceError;
    std::string _product;
    double _sale = DEFAULT_SALE;
    StorePrice _price;
};

} // namespace game
