#include "shop/boosters/PopupBuyBooster.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/util/Utils.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "state/ScreenState.h"
#include "widgets/dialog/PriceButton.h"
#include "widgets/shop/ShopItemRenderer.h"

#include <algorithm>

namespace game {
namespace {

bool isShopItem(const Booster& item) {
    return item.type() == Booster::TYPE_BOOSTER || item.isAmulet();
}

/// A booster of the board stands for its pack. For what is not sold here, any unlocked item is drawn.
Booster* chooseItem(int id) {
    Booster* asked = ShopListItems::getBoosterById(id);
    if (asked && isShopItem(*asked))
        return asked;

    std::vector<Booster*> candidates;
    for (Booster* item : ShopListItems::getListItems())
        if (isShopItem(*item) && item->id() != Booster::AMULET_MAX_LIFE && item->unlocked())
            candidates.push_back(item);
    if (asked && asked->type() == Booster::TYPE_LEVEL)
        if (const auto pack = std::ranges::find(candidates, asked->name(), &Booster::name); pack != candidates.end())
            return *pack;
    return Utils::arrayRandomPop(candidates).value_or(nullptr);
}

} // namespace

PopupBuyBooster::PopupBuyBooster() : DialogOf({.pack = DialogPacks::SUNDRY, .node = "PopupBuyBooster"}) {}

void PopupBuyBooster::onData() {
    if (!hasData())
        return Log::e(LOG_CH, "Error Set Data No Data");
    _item = chooseItem(data().item);
    // Back from the coin shop it must not draw again.
    if (_item)
        data().item = _item->id();
}

void PopupBuyBooster::onConstructComplete() {
    const Ref<Texture> icon = _item ? TesselAssets::instance().getTexture(_item->image()) : nullptr;
    if (!icon) {
        Log::e(LOG_CH, _item ? "Error No Image" : "Error No Item", data().item);
        return hide();
    }
    closeButton();
    hideNodes({"Button2Orange2", "tfCount"});
    showIcon(icon);
    setToken("tfTitle", "booster_" + _item->name() + "_name");
    const std::string hint = LangManager::get("booster_" + _item->name() + "_hint");
    setText("tfDiscription",
            _item->isAmulet() ? LangManager::joined(hint, ShopItemRenderer::durationOf(*_item)) : hint);

    const bool isSubscribed = UserBooster::isVip(_item->id()) && UserBoosters::getVIP();
    priceButton("BtnBuyCoins", _item, [this] { buy(); })->setVisible(!isSubscribed);
    DialogOf::onConstructComplete();
}

void PopupBuyBooster::showIcon(const Ref<Texture>& texture) {
    constexpr double ICON_SCALE = 1.5;
    Sprite& place = sprite("ContainerImage");
    const auto icon = make<Image>(texture);
    icon->setScale(ICON_SCALE);
    _effect = make<BoosterDiscoveryEffect>(icon, false);
    _effect->setPosition(place.width() / 2, place.height() / 2);
    _effect->setTouchable(false);
    place.add(_effect);
}

void PopupBuyBooster::onShowComplete() {
    DialogOf::onShowComplete();
    resumePurchase(data().autoBuy, [this](int) {
        playClick();
        buy();
    });
    _effect->playAnimation();
    SoundManager::playSound(MSound::ACHIVEMENT);
}

void PopupBuyBooster::buy() {
    buyForCoins(*_item, data().autoBuy, "", [this] { hide(); });
}

void PopupBuyBooster::onHide() {
    if (screenState().isGame() && !isOnDetour() && std::exchange(data().needPopupShop, false))
        DialogManager::showDialog(Dialogs::PopupShop);
}

void PopupBuyBooster::onDispose() {
    if (_effect)
        _effect->destroy();
}

} // namespace game
