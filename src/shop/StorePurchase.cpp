#include "shop/StorePurchase.h"

#include "analytics/Stat.h"
#include "core/net/Reason.h"
#include "core/util/Utils.h"
#include "engine/base/Callback.h"
#include "social/OxaSocApi.h"
#include "ui/root/BackLoading.h"
#include "ui/root/PopupConnection.h"

namespace game {
namespace {

constexpr double SPINNER_ROLL_TIME = 1.5;
constexpr double SPINNER_BACK_ALPHA = 0.1;

void reportFailure(const std::string& reason) {
    if (reason == Reason::CANCEL)
        return Stat::buyCurrencyCancel();
    Stat::buyCurrencyError();
    PopupConnection::show(false);
}

} // namespace

StorePrice StorePrice::of(const BillingProduct& product) {
    return {product.price, CurrencyFormatter::replaceSymbolToISO4217(product.currency)};
}

void StorePrice::ask(const std::string& product, std::function<void(const std::optional<StorePrice>&)> callback,
                     Object* owner) {
    const auto onAnswer = [callback = std::move(callback)](const InAppPurchaseManger::Products& products) {
        callback(products && !products->empty() ? std::optional(of(products->front())) : std::nullopt);
    };
    InAppPurchaseManger::getProductsPrice({product}, onAnswer, owner);
}

std::string StorePrice::amountText() const {
    return Value(amount).toText();
}

std::string StorePrice::label() const {
    return amountText() + " " + currency;
}

void StorePurchase::buy(const Order& order, OnDone onDone, OnFail onFail) {
    const auto& [amount, currency] = order.price;
    _purchasing = true;
    if (_manner.spinner)
        BackLoading::addSpinner(SPINNER_ROLL_TIME, SPINNER_BACK_ALPHA, "Purchase " + order.product);
    if (_manner.reportsStart)
        Stat::paymentInAppStart(order.product, amount, currency, order.from);

    // The answers have no owner: the spinner must go also when the dialog has gone first.
    const auto end = [hadSpinner = _manner.spinner, release = Callback<>([this] { _purchasing = false; }, &_dialog)] {
        release();
        if (hadSpinner)
            BackLoading::removeSpinner();
    };
    const auto done = [end, reports = _manner.reportsEnd, tell = Callback<>(std::move(onDone), &_dialog)](auto&) {
        end();
        if (reports)
            Stat::buyCurrencyComplete();
        tell();
    };
    const auto failed = [end, reports = _manner.reportsEnd,
                         tell = Callback<const std::string&>(std::move(onFail), &_dialog)](const std::string& reason) {
        end();
        if (reports)
            reportFailure(reason);
        tell(reason);
    };
    const Value terms = Value::object({{"price", amount}, {"currency", currency}, {"from", order.from}});
    InAppPurchaseManger::purchase(order.product, OxaSocApi::network(), done, failed,
                                  Utils::extend(Stat::getStatSettings(), {order.extras, terms}));
}

} // namespace game
