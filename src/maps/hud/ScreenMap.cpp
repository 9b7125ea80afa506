#include "maps/hud/ScreenMap.h"

#include "core/GameConstants.h"
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "core/screen/DimensionManager.h"
#include "core/text/LangEvent.h"
#include "core/util/Texts.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "maps/dialogs/PopupLocationPreview.h"
#include "maps/hud/HudActions.h"
#include "maps/hud/HudRow.h"
#include "player/User.h"
#include "player/actions/ActionsBoosters.h"
#include "player/catalog/SeedPacksList.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "player/saves/Saves.h"
#include "shell/Display.h"
#include "shell/windows/StartWindows.h"
#include "social/mail/UserMail.h"
#include "state/CurrentNetwork.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"
#include "state/TutorialState.h"
#include "ui/controls/AnimatedButton.h"
#include "ui/controls/Button.h"
#include "ui/controls/LabelCountButton.h"
#include "ui/controls/UIControlsFactory.h"
#include "widgets/panels/CoinsPanel.h"
#include "widgets/panels/HealthPanel.h"
#include "widgets/panels/SettingsPanel.h"

#include <algorithm>

namespace game {
namespace {

constexpr const char* HUD_LOG = "[ScreenMap]";
constexpr double LOCK_MS = 2000;
constexpr double MAIL_REFRESH_SECONDS = 60;
constexpr int BEFORE_OTHER_LISTENERS = 1000;
constexpr double SHOP_MARGIN = 20;

} // namespace

ScreenMap* ScreenMap::instance() {
    auto* hud = dynamic_cast<ScreenMap*>(Display::screenMap());
    return hud && !hud->released() ? hud : nullptr;
}

ScreenMap::ScreenMap()
    : TesselBaseDialog({.pack = "ScreenGameScreenMap", .node = oriented("ScreenMap"), .modal = false}) {}

ScreenMap::~ScreenMap() = default;

void ScreenMap::made() {
    TesselBaseDialog::made();
    // It is no dialog of the queue: its end must not open the next one, nor start an avatar's walk.
    setSendDispatch(false);
    load();
}

void ScreenMap::onDispose() {
    Log::add(HUD_LOG, "::dispose");
    _lockable.clear();
    _exitMine = nullptr;
}

// Building

void ScreenMap::onConstructComplete() {
    if (!findHolder())
        return Log::e(HUD_LOG, "::onConstructComplete - NO HOLDER");
    Saves::load(); // brings the lives up to date
    bindControls();
    showTexts();
    updateMail();
    updateSaleBadge();
    updateWheelButton();
    subscribe();
    TesselBaseDialog::onConstructComplete();
    updateButtonVisible();
    if (tutorialState().needMapTutorial)
        GLOBAL_DISPATCHER().dispatch(GameEvent(GameEvent::SCREEN_MAP_LOADED));
}

bool ScreenMap::findHolder() {
    const std::string name = oriented("ElementsScreenMap");
    _holder = find(name) ? name : ">0." + name;
    const DisplayObject* holder = findNode(_holder);
    return holder && holder->name() == name;
}

DisplayObject& ScreenMap::part(std::string_view name) {
    return node(concat(_holder, ".", name));
}

DisplayObject* ScreenMap::findPart(std::string_view name) {
    return findNode(concat(_holder, ".", name));
}

void ScreenMap::bindControls() {
    _coins = make<CoinsPanel>(&part("PanelCoins"), findPart("PanelActionCoins"));
    _mail = make<LabelCountButton>(&part("BtnMail"), HudActions::openMail);
    make<HealthPanel>(&part("PanelHeart"));
    _saleBadge = findPart("BtnShop.IconSale");
    _shop = UIControlsFactory::createLabelStatesButton(&part("BtnShop"), HudActions::openShop);
    _exitMine = make<AnimatedButton>(&part("BtnExitMine"), HudActions::exitMine);
    _exitMine->setVisible(false);
    _row = make<HudRow>(*this, _holder);
    _miniMap = UIControlsFactory::createStatesButton(&part("BtnMap"), HudActions::openMiniMap);
    _firstPurchase = UIControlsFactory::createLabelStatesButton(&part("BtnAction"), HudActions::openFirstPurchase);
    _wheel = UIControlsFactory::createLabelStatesButton(&part("BtnWheel"), [this] {
        if (!HudActions::openWheel())
            updateWheelButton();
    });
    _wheel->showTopElement("txt", false);
    if (DisplayObject* starterPack = findPart("BtnStartetPack"))
        _starterPack = UIControlsFactory::createStatesButton(starterPack, HudActions::openStarterPack);
    if (DisplayObject* gift = findPart("GiftLeft"))
        gift->setTouchable(false);

    _lockable = _row->lockable();
    _lockable.insert(_lockable.end(), {_coins, _shop, _exitMine, _wheel, _firstPurchase, _mail});
}

void ScreenMap::subscribe() {
    ActionsBoosters::dispatcher().on(ActionsBoosters::CHANGE, this, &ScreenMap::updateSaleBadge);
    for (const char* end : ApplicationEvents::NETWORK_SWITCH_ENDS)
        EventManager::add(end, this, &ScreenMap::onSocialNetworkChanged, BEFORE_OTHER_LISTENERS);

    NetworkChecker::dispatcher().on(NetworkChecker::CHANGE, this, [this] {
        NetworkChecker::getNetworkAvailable(true);
        updateWheelButton();
    });
    GLOBAL_DISPATCHER().on(NetworkEvent::UPDATE_USER, this, &ScreenMap::updateWheelButton);

    EventManager::add(GameEvent::UPDATE_MAIL_COUNT, this, &ScreenMap::updateMail);
    repeatCall(
        MAIL_REFRESH_SECONDS, [this] { updateMail(); }, 0, this);

    EventManager::add(GameEvent::USER_LEVEL_UPDATE, this, &ScreenMap::updateButtonVisible);
    UserBoosters::inst().on(UserBoosters::CHANGE, this, &ScreenMap::updateButtonVisible);
    GLOBAL_DISPATCHER().on(SeedPacksList::FIRST_PURCHASE_CHANGED, this, &ScreenMap::updateButtonVisible);

    LangManager::eventDispatcher().on(LangEvent::CHANGE_LANG, this, &ScreenMap::showTexts);
    DimensionManager::addEventListener(DimensionManager::RESIZE, this, &ScreenMap::onResized);
}

/// The scale is found once, while the lower buttons still stand where the layout has them.
void ScreenMap::onResized() {
    if (!std::exchange(_isScaled, true))
        setScale(scale() * std::min(DimensionManager::W() / width(), DimensionManager::H() / height()));
    const double right = DimensionManager::W() / scale();
    const double bottom = DimensionManager::H() / scale();

    _shop->setX(SHOP_MARGIN);
    _shop->setY(bottom - _shop->height());
    _exitMine->setX(_shop->x() + (_shop->width() - _exitMine->width()) / 2);
    _exitMine->setY(_shop->y() - 1.5 * _exitMine->height());
    if (DisplayObject* gift = findPart("GiftLeft"))
        gift->setY(bottom - gift->height());

    // From the row's origin, so that it stays in place when it grows to the left.
    _row->setPosition(right - 1.1 * _row->boundsIn(_row).right(), bottom - 1.2 * _row->buttonHeight());

    _wheel->setX(right - 1.2 * _wheel->width());
    _wheel->setY(0);
    for (Button* button : {_miniMap, _firstPurchase})
        button->setX(_wheel->x() + _wheel->width() - button->width());
    if (_starterPack)
        _starterPack->setX(_wheel->x());
}

// What is shown

void ScreenMap::showTexts() {
    _firstPurchase->setText("txt", LangManager::get("action"));
    _row->showTexts();
}

void ScreenMap::updateMail() {
    if (CurrentNetwork::isNO())
        return _mail->hideCountTF();
    const int letters = static_cast<int>(UserMail::getInMail().size());
    _mail->showCountTF();
    _mail->setCount(letters);
    if (letters > 0)
        _mail->setVisible(true);
}

void ScreenMap::updateSaleBadge() {
    if (_saleBadge)
        _saleBadge->setVisible(!ActionsBoosters::actions().empty());
}

void ScreenMap::updateWheelButton() {
    const int level = player().mirel_level();
    _wheel->setVisible(!_inMine && level > GameConstants::UNLOCK_WHEEL_OF_FORTUNE_LEVEL &&
                       NetworkChecker::getNetworkAvailable());
    _miniMap->setVisible(level > PopupLocationPreview::AVAILABLE_FROM_LEVEL || screenState().isStranded);
}

void ScreenMap::updateButtonVisible() {
    _firstPurchase->setVisible(SeedPacksList::isFirstPurchaseAllowed());
    // Whoever has had the pack keeps its record, also with a count of 0.
    if (_starterPack)
        _starterPack->setVisible(!UserBoosters::getBooster(ShopListItems::STARTER_PACK_2_ID) &&
                                 player().mirel_level() >= StartWindows::STARTER_PACK_FROM_LEVEL);
}

void ScreenMap::onSocialNetworkChanged() {
    Log::add(HUD_LOG, "Social Network Changed");
    _row->refreshNetwork();
    updateMail();
    updateWheelButton();
}

void ScreenMap::setMineState(bool inMine) {
    _inMine = inMine;
    if (!isConstructed())
        return;
    if (inMine || !isNavigationAllowed())
        _row->offer(HudRow::Navigation::None);
    _wheel->setVisible(!inMine && player().mirel_level() > GameConstants::UNLOCK_WHEEL_OF_FORTUNE_LEVEL);
}

bool ScreenMap::isNavigationAllowed() const {
    return isConstructed() && Display::mainMap() && player().mirel_level() >= NAVIGATION_FROM_LEVEL;
}

void ScreenMap::switchHomeBttn(bool toHome) {
    if (isNavigationAllowed())
        _row->offer(toHome ? HudRow::Navigation::Home : HudRow::Navigation::ToMe);
}

void ScreenMap::hideSettings() {
    if (isConstructed())
        _row->settings().hide();
}

// Locks

void ScreenMap::setTouchable(bool touchable) {
    Log::add(HUD_LOG, "::touchable - ", touchable);
    setTouchGroup(!touchable); // it still covers the map, but its parts hear nothing
}

/// Each lock ends by itself, so a second one does not make the first longer.
void ScreenMap::timeoutLockScreenMap() {
    setControlsTouchable(false);
    after(
        LOCK_MS, [this] { setControlsTouchable(true); }, this);
}

void ScreenMap::setControlsTouchable(bool touchable) {
    for (BaseControl* control : _lockable)
        control->setTouch(touchable);
}

/// A locked control still covers the map.
bool ScreenMap::hits(Point local) {
    const auto covers = [&](const BaseControl* control) {
        return control->visible() && !control->touch() && control->getParent()->boundsIn(this).contains(local);
    };
    return TesselBaseDialog::hits(local) || std::ranges::any_of(_lockable, covers);
}

// Its parts

DisplayObject* ScreenMap::coinsTarget() {
    return isConstructed() ? _coins->getParent() : nullptr;
}

DisplayObject* ScreenMap::shopTarget() {
    return isConstructed() ? _shop->getParent() : nullptr;
}

DisplayObject* ScreenMap::homeButton() {
    return isConstructed() ? _row->homeButton().getParent() : nullptr;
}

} // namespace game
