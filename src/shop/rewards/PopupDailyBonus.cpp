#include "shop/rewards/PopupDailyBonus.h"

#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/log/Log.h"
#include "engine/tween/Scheduler.h"
#include "server/Connection.h"
#include "shell/Display.h"
#include "shell/MobileNetworkingManager.h"
#include "social/OxaSocApi.h"
#include "ui/controls/CheckBox.h"
#include "ui/controls/ConnectButton.h"

namespace game {
namespace {

constexpr const char* SHARE_LABEL = "tfCheckBox|tfShare";
constexpr double FLIGHT_SECONDS = 1;
constexpr double ARRIVAL_ALPHA = 0.2;

/// Where the map shows what the player has of that kind; none without a HUD.
DisplayObject* targetFor(const std::string& type) {
    MapHudFace* hud = Display::screenMap();
    if (!hud)
        return nullptr;
    return type == "coins" ? hud->coinsTarget() : type == "booster" ? hud->shopTarget() : nullptr;
}

Point middleOf(const Rect& area) {
    return {area.x + area.width / 2, area.y + area.height / 2};
}

} // namespace

PopupDailyBonus::PopupDailyBonus() : DialogOf({.pack = DialogPacks::SHOPS, .node = oriented("PopupDailyBonus")}) {}

PopupDailyBonus::~PopupDailyBonus() = default;

void PopupDailyBonus::onConstructComplete() {
    lockable(closeButton());
    setToken("tfTitle", "daily_bonus_1");
    setToken("tfDescr", "daily_bonus_3");
    showDays();

    _share = make<CheckBox>(&node("CheckBox"), assetManager()->getTexture("CheckBox"),
                            assetManager()->getTexture("CheckBox_002"));
    _share->setSelected(true);
    _share->on(UIControlEvent::BUTTON_CLICKED, this, &PopupDailyBonus::updateTakeText);
    setToken(SHARE_LABEL, "share_btn");
    _take = lockable(labelButton("ButtonTake", {}, [this] { onTakeClick(); }));
    updateTakeText();
    lockable(connectButton("BtnLogin", "connect_btn"));

    EventManager::add(ApplicationEvents::SOCIAL_NETWORK_CHANGED, this, &PopupDailyBonus::applySocialRule);
    applySocialRule();
    DialogOf::onConstructComplete();
}

void PopupDailyBonus::showDays() {
    const Value list = data().bonus["list"];
    const int currentDay = data().bonus["active"].toInt();
    for (int day = 1; day <= DAYS; ++day) {
        DisplayObject* cell = findNode(concat("DailyItem_", day, "|DailyItemFinal"));
        if (!cell || !cell->asSprite())
            continue;
        const DailyItem item(*cell->asSprite(), currentDay, day, list[std::to_string(day)]);
        if (day == currentDay)
            _today = item;
    }
}

void PopupDailyBonus::onShowComplete() {
    DialogOf::onShowComplete();
    if (_isSettled)
        return hide();
    _width = width();
    if (_today)
        _today->animateDailyItem(node("BtnCloseViolet").toGlobal({}));
}

void PopupDailyBonus::onDispose() {
    _today.reset();
}

void PopupDailyBonus::updateTakeText() {
    _take->setText("txt", LangManager::get(_share->isSelected() ? "share_btn" : "take_btn"));
}

// The social network

void PopupDailyBonus::applySocialRule() {
    showNode("BtnLogin", !OxaSocApi::isSoc());
    for (const char* path : {"CheckBox", SHARE_LABEL, "ButtonTake"})
        showNode(path, OxaSocApi::isSoc());
}

void PopupDailyBonus::onSocClickHandler() {
    playClick();
    if (OxaSocApi::isNO())
        MobileNetworkingManager::connectToSocialWeb();
    else
        applySocialRule();
}

// Taking the prize

void PopupDailyBonus::onClose() {
    _isSettled ? hide() : takePrize(true);
}

/// A dialog that was closed while it loaded may still slide in, and cannot hide before that has ended.
void PopupDailyBonus::settle() {
    _isSettled = true;
    setBusy(false);
    hide();
}

void PopupDailyBonus::onTakeClick() {
    if (OxaSocApi::isNO()) {
        MobileNetworkingManager::connectToSocialWeb();
        return;
    }
    takePrize(false);
    if (_share->isSelected() && OxaSocApi::api())
        OxaSocApi::api()->sendNoticeOnWall(LangManager::get("fb_og_post_title_get_daily_bonus"),
                                           LangManager::get("fb_og_post_desc_get_daily_bonus"),
                                           WallPostImageType::GET_DAILY_BONUS, {});
}

void PopupDailyBonus::takePrize(bool closeOnFail) {
    enableBtnDialog(false);
    if (isBusy())
        return;
    setBusy(true);
    const auto onFailed = [this, closeOnFail](const std::string& reason) {
        Log::e(LOG_CH, "Error Get Daily Bonus", reason);
        if (closeOnFail)
            return settle();
        setBusy(false);
        enableBtnDialog(true);
    };
    Connection::getDailyBonus().then([this](const Value& reply) { onPrizeTaken(reply); }, onFailed, this);
}

void PopupDailyBonus::onPrizeTaken(const Value& reply) {
    if (!reply["daily_bonus"].truthy()) {
        Log::e(LOG_CH, "Error No Daily Bonus In Reply");
        return settle();
    }
    const DisplayObject* target = _today && _today->icon() ? targetFor(_today->itemType()) : nullptr;
    target ? flyTo(*target) : settle();
}

void PopupDailyBonus::flyTo(const DisplayObject& target) {
    const Rect from = _today->icon()->boundsIn(this);
    const Point to = middleOf(target.boundsIn(this));
    const auto copy = make<Image>(_today->icon()->texture());
    copy->setName("FlyingPrize");
    copy->setTouchable(false);
    copy->centerPivot();
    copy->setScale(from.width / copy->width());
    copy->setPosition(middleOf(from));
    add(copy);

    const Ref<Tween> flight = tween(copy, FLIGHT_SECONDS, "easeOut");
    flight->to("x", to.x)->to("y", to.y)->to("alpha", ARRIVAL_ALPHA)->owner(this)->onDone([this, copy = copy.get()] {
        copy->dispose();
        settle();
    });
}

} // namespace game
