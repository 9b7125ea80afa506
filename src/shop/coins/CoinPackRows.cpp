#include "shop/coins/CoinPackRows.h"

#include "engine/formats/Numbers.h"
#include "player/User.h"
#include "player/actions/ActionsCoins.h"
#include "player/catalog/SeedPacksList.h"
#include "player/catalog/ShopListItems.h"
#include "shop/StorePurchase.h"
#include "ui/controls/UIControlsFactory.h"

#include <algorithm>

namespace game {
namespace {

constexpr std::string_view ROW_PREFIX = "ItemCoinsPack";
constexpr double HOUR = 3600;

/// A row shows one of these: plain, with extra coins, with an extra item, with both.
constexpr const char* CONTAINER_VIEWS[] = {"tfCount", "BonusCoins", "BonusLifes", "BonusCoinsLifes"};

} // namespace

CoinPackRows::CoinPackRows(GUIView& shop, const std::vector<Ref<CoinPack>>& packs, std::string currency,
                           const OnPay& onPay)
    : _shop(shop), _packs(packs), _currency(std::move(currency)), _popular(shop.node("IconActionPopular")),
      _best(shop.node("IconActionBestValue")) {
    const auto onTap = [onPay](const std::any& pack) { onPay(*std::any_cast<Ref<CoinPack>>(pack)); };
    for (DisplayObject* child : shop.children()) {
        const std::string& name = child->name();
        if (!name.starts_with(ROW_PREFIX))
            continue;
        _rows.push_back({Value(name.substr(ROW_PREFIX.size())).toInt(), &shop.sprite(name),
                         UIControlsFactory::createLabelStatesButton(&shop.sprite(name + ".Btn"), onTap)});
        _places.push_back(child->y());
    }
    std::ranges::sort(_places);

    std::erase_if(_packs, [](const CoinPack* pack) { return pack->mode != player().modePayer(); });
    const int direction = player().is_paid == User::UNPAID ? 1 : -1;
    std::ranges::stable_sort(_packs, {}, [direction](const CoinPack* pack) {
        return std::pair(direction * pack->price, direction * pack->count);
    });
    std::ranges::sort(_rows, {}, [direction](const Row& row) { return direction * row.rank; });
    fill();
}

void CoinPackRows::fill() {
    _popular.setVisible(false);
    _best.setVisible(false);
    for (size_t place = 0; place < _rows.size(); ++place) {
        const Row& row = _rows[place];
        // A timed pack leaves the list when it ends. Its place stays free: the finger may be on the next one.
        const bool isSold = place < _packs.size() && SeedPacksList::getListedPack(_packs[place]->id);
        row.node->setVisible(isSold);
        if (!isSold)
            continue;
        const Ref<CoinPack>& pack = _packs[place];
        row.node->setY(_places[place]);
        row.pay->data = pack;
        row.pay->setText("tfCount", StorePrice{pack->price}.amountText());
        row.pay->setText("tfValue", _currency);
        if (showContents(row, *pack) == 0)
            placeBadge(*pack, _places[place]);
    }
}

int CoinPackRows::showContents(const Row& row, const CoinPack& pack) {
    const std::optional<CoinAction> action = ActionsCoins::getAction(pack.id);
    const int extraCoins = pack.bonus + (action ? action->bonus : 0);
    const Booster* extraItem = action ? ShopListItems::getBoosterById(action->booster) : nullptr;
    const int view = (extraCoins != 0 ? 1 : 0) + (extraItem ? 2 : 0);

    const std::string inRow = row.node->name() + ".";
    for (int index = 0; index < std::ssize(CONTAINER_VIEWS); ++index)
        _shop.showNode(inRow + CONTAINER_VIEWS[index], index == view);

    const std::string inView = view == 0 ? inRow : concat(inRow, CONTAINER_VIEWS[view], ".");
    _shop.setText(inView + "tfCount", std::to_string(pack.count));
    if (extraCoins != 0)
        _shop.setText(inView + "tfBonusCoins", concat("+", extraCoins));
    if (extraItem) {
        _shop.setToken(inView + "BlockLifes.tfUnlimLifes", "unlim_life_text_2");
        _shop.setToken(inView + "BlockLifes.UnlimLifes.txt", "time_meter_text",
                       roundHalfUp(extraItem->expiresSec() / HOUR));
    }

    if (DisplayObject* saleBadge = row.node->find("IconSale")) {
        saleBadge->setVisible(action && extraCoins != 0);
        if (saleBadge->visible())
            _shop.setText(inRow + "IconSale.tfSalePercent", concat("+", action->sale, "%"));
    }
    return extraCoins;
}

/// Each goes to the first row that deserves it.
void CoinPackRows::placeBadge(const CoinPack& pack, double y) {
    DisplayObject* badge = pack.popular && !_popular.visible() ? &_popular
                           : pack.best && !_best.visible()     ? &_best
                                                               : nullptr;
    if (!badge)
        return;
    badge->setVisible(true);
    badge->setY(y);
}

} // namespace game
