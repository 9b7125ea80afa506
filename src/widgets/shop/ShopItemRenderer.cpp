#include "widgets/shop/ShopItemRenderer.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/util/Utils.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"
#include "player/User.h"
#include "player/actions/ActionsBoosters.h"
#include "player/catalog/LocationList.h"
#include "player/model/UserBoosters.h"
#include "player/model/UserCraftItems.h"
#include "ui/controls/UIControlsFactory.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/hint/HintMarker.h"
#include "ui/view/GUIHelper.h"

#include <cmath>

namespace game {
namespace {

constexpr int DAY = 86'400;
constexpr double HINT_WIDTH = 200;

std::string oriented(std::string_view name) {
    return TesselBaseDialog::oriented(name);
}

double hintSize() {
    return DimensionManager::HD() ? 35 : 15;
}

} // namespace

std::string ShopItemRenderer::durationOf(const Booster& booster) {
    if (booster.expiresSec() < DAY)
        return LangManager::joined(std::to_string(booster.expires()), booster.expires_dimensions());
    const int days = booster.expires_by_days();
    return LangManager::get(LangManager::getPluralForm(days, "duration_day,duration_day_rod,duration_days"), days);
}

ShopItemRenderer::ShopItemRenderer()
    : ItemRenderer(TesselAtlas::COMMON_ATLAS_NAME, oriented("ItemShopBoosters"),
                   &TesselAssets::instance().getAssets()) {}

ShopItemRenderer::~ShopItemRenderer() = default;

void ShopItemRenderer::dispose() {
    discard(_watch);
    ItemRenderer::dispose();
}

void ShopItemRenderer::onConstructComplete() {
    _counter = &sprite(oriented("CounterShopItem"));
    _buy = UIControlsFactory::createLabelStatesButton(&sprite(oriented("Btn1Green")), [this] { onBuyClick(); });
    UIControlsFactory::createStatesButton(&sprite("BtnBoosterInfo"), [this] {
        SoundManager::playSound(MSound::CLICK);
        if (data().booster)
            request(ON_ITEM_INFO);
    });
    clear();
}

void ShopItemRenderer::showItem() {
    // Reading the time may end the item, and the shop may answer that by giving this row another.
    if (UserBooster* owned = data().booster ? UserBoosters::getBooster(data().booster->id()) : nullptr)
        owned->timeLeftSec();
    clear();
    if (data().booster)
        showBooster(*data().booster);
    else if (data().craftItem)
        showCraftItem(*data().craftItem);
}

/// A sale of the catalog ends without a notice. The tap that finds a higher price only shows it.
void ShopItemRenderer::onBuyClick() {
    if (data().booster && data().booster->chargedPrice() > _shownPrice)
        showItem();
    else
        request(ON_ITEM_BUY);
}

void ShopItemRenderer::request(const char* type) {
    dispatch(Event(type, true, false, data()));
}

// A booster

void ShopItemRenderer::showBooster(const Booster& booster) {
    // An action reaches its booster only when it is asked for.
    ActionsBoosters::getAction(booster.id());
    if (booster.isTime())
        showTime(booster);
    showOwned(UserBoosters::getCountById(booster.id()));
    showPrice(booster.chargedPrice());
    if (UserBooster::isVip(booster.id()) && UserBoosters::getVIP()) {
        showCheck();
    } else if (booster.isSale() && booster.sale() > 0) {
        showNode("IconSale");
        setText("IconSale.tfSalePercent", concat("-", booster.sale(), "%"));
    }
    setText("tfCount", booster.getCount() > 1 ? concat("x", booster.getCount()) : "");
    setToken("tfName", "booster_" + booster.name() + "_name");
    showIcon(TesselAssets::instance().getTexture(booster.image()));
    if (!booster.unlocked()) {
        _counter->setVisible(false);
        showNode("BtnBoosterInfo", false);
        lock(booster.need() - LocationList::LEVELS_OFFSET);
    }
    followChanges();
}

void ShopItemRenderer::showTime(const Booster& booster) {
    UserBooster* owned = UserBoosters::getBooster(booster.id());
    const int secondsLeft = owned ? owned->timeLeftSec() : 0;
    if (!owned || owned->count() <= 0) {
        setText("tfDescription", durationOf(booster));
        return;
    }
    const Utils::RoundedTime time = Utils::formatRoundedTime(secondsLeft);
    setText("tfDescription", time.value);
    after(
        time.accuracy * 1000.0, [this] { showItem(); }, _watch);
}

/// All that the player owns counts: one subscription also ticks the row of the other.
void ShopItemRenderer::followChanges() {
    const auto refresh = [this] { showItem(); };
    UserBoosters::inst().on(UserBoosters::CHANGE, _watch, refresh);
    ActionsBoosters::dispatcher().on(ActionsBoosters::CHANGE, _watch, refresh);
}

/// One subscription runs at a time. It brings no endless lives, so the amulet of life stays for sale beside it.
void ShopItemRenderer::showCheck() {
    GUIHelper::setText("", "tfCount", _counter);
    _check = TesselAssets::instance().getImage("IconCheck");
    GUIHelper::centerHorizontally(_check, _counter);
    GUIHelper::centerVertically(_check, _counter);
    _counter->add(_check);
    _counter->setVisible(true);
    _buy->setVisible(false);
}

// A craft item

void ShopItemRenderer::showCraftItem(const CraftItemData& item) {
    showNode("BtnBoosterInfo", false);
    setToken("tfName", concat("craftItem_", item.name() == "berries" ? "wildberries" : item.name(), "_name"));
    _buy->updateHintData(LangManager::get("buy_btn"), HINT_WIDTH, hintSize());
    showOwned(UserCraftItems::getCountById(item.id()));
    setText("tfCount", concat("x", CRAFT_ITEM_COUNT));
    if (item.isSale()) {
        showNode("BoosterSaleBadge");
        setText("BoosterSaleBadge.tfSalePercent",
                concat("-", std::floor(100 - 100.0 * item.actionPrice() / item.price()), "%"));
    }
    showPrice(item.getPrice() * CRAFT_ITEM_COUNT);
    if (item.level() > player().level())
        lock(item.level());
    showIcon(item.iconTexture());
}

// Either

/// Nothing of the item before stays, but for an icon that the next one may keep.
void ShopItemRenderer::clear() {
    discard(_watch);
    _watch = make<Object>();
    discard(_check);
    discard(_hintMarker);
    hideNodes({"IconSale", "BoosterSaleBadge"});
    showNode("BtnBoosterInfo");
    setText("tfDescription", "");
    _buy->setVisible(true);
    _buy->setTouch(true);
    _buy->showTopElement("icon_lock", false);
    _buy->showTopElement("IconCoin", true);
    _buy->updateHintData("");
    showPrice(0);
}

void ShopItemRenderer::showOwned(int count) {
    _counter->setVisible(count > 0);
    GUIHelper::setText(std::to_string(count), "tfCount", _counter);
}

void ShopItemRenderer::showPrice(int price) {
    _shownPrice = price;
    _buy->setText(std::to_string(price));
}

void ShopItemRenderer::showIcon(const Ref<Texture>& texture) {
    if (_icon && _icon->texture() == texture)
        return;
    discard(_icon);
    if (!texture)
        return Log::e("[ShopItemRenderer]", "No Icon For Row", index());
    _icon = make<Image>(texture);
    putPicture("ContainerImage", _icon);
}

void ShopItemRenderer::lock(int level) {
    const std::string hint = LangManager::get("buster_hint", level);
    _buy->setTouch(false);
    _buy->setText("");
    _buy->showTopElement("icon_lock", true);
    _buy->showTopElement("IconCoin", false);
    _buy->updateHintData(hint, HINT_WIDTH, hintSize());

    const Rect area = _buy->getParent()->bounds();
    _hintMarker = make<HintMarker>(area.width, area.height, 0, 0);
    _hintMarker->setName("lockHint");
    _hintMarker->setPosition(area.x, area.y);
    _hintMarker->setHint(hint);
    _hintMarker->setHintSize(hintSize());
    add(_hintMarker);
}

} // namespace game
