#include "shop/rewards/PopupWheel.h"

#include "analytics/Stat.h"
#include "assets/TesselAssets.h"
#include "core/GameConstants.h"
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/log/Log.h"
#include "core/net/Reason.h"
#include "core/screen/DimensionManager.h"
#include "core/text/FontManager.h"
#include "device/VideoOfferManager.h"
#include "device/notifications/CoreMobileManager.h"
#include "engine/display/Glow.h"
#include "engine/time/Clock.h"
#include "player/User.h"
#include "player/catalog/Booster.h"
#include "player/saves/Accounts.h"
#include "server/Connection.h"
#include "shell/Display.h"
#include "shell/MobileNetworkingManager.h"
#include "shell/Prompts.h"
#include "shop/rewards/PaidSpins.h"
#include "social/OxaSocApi.h"
#include "state/SharedManager.h"
#include "ui/dialogs/requests/NoticeDialogs.h"
#include "ui/effects/BoosterDiscoveryEffect.h"
#include "ui/root/BackLoading.h"
#include "ui/view/GUIHelper.h"

#include <algorithm>

namespace game {
namespace {

constexpr double WHEEL_ARROW_ANGLE_DEG = 90;
constexpr int WHEEL_ROTATION_COUNT = 1;
constexpr double PORTRAIT_WHEEL_SCALE = 0.9;
constexpr double DEFAULT_PRICE = 0.99;

constexpr double WON_WHEEL_ALPHA = 0.8;
constexpr double WON_EFFECT_SCALE = 1.5;
constexpr double PRIZE_STATE_DELAY_MS = 100;
/// With these, and with coins, the player is pleased enough to be asked for a rating.
constexpr int BEST_PRIZES[] = {Booster::VIP, 4, 2};

struct LastPrice : StorePrice {};

void takePrice(const std::optional<StorePrice>& answer) {
    StorePrice& price = runState<LastPrice>();
    if (answer)
        price = *answer;
    else
        Log::w(PopupWheel::LOG_CH, "Error Received Wheel Price Null");
    if (!(price.amount > 0)) {
        Log::w(PopupWheel::LOG_CH, "Incorrect Wheel Price Received", price.amount);
        price.amount = DEFAULT_PRICE;
    }
    if (price.currency.empty())
        price.currency = CurrencyFormatter::USD;
}

/// Not over a level, nor during a login, behind which the prize would not be the player's. The next map and the end of
/// the login ask again.
void openForWhatIsOwed() {
    Display::whenMapReady([] {
        if (PaidSpins::isOwed() && !MobileNetworkingManager::isSwitching() &&
            !DialogManager::isPending(Dialogs::PopupWheel))
            DialogManager::showDialog(Dialogs::PopupWheel({connectionState().wheelPrizes}), {.makeFirst = true});
    });
}

Ref<TextField> nameLabel(const std::string& token) {
    const auto label = make<TextField>(300, 50, LangManager::get(token), FontManager::defaultFont(), 32, WHITE);
    label->setName("tfPrizeName");
    label->setAutoScale(true);
    label->setFilters({make<Glow>(0x3b1736, 1, 6, 6, 20), make<Glow>(0x3b1736, 0.7, 14, 14, 2)});
    return label;
}

} // namespace

// From outside

void PopupWheel::install() {
    connectionState().setRollBought = setRollBought;
    CoreMobileManager::setWheelCanPush(canPush);
    DialogManager::instance().on(DialogManager::SCREEN_CHANGE, nullptr, openForWhatIsOwed);
    for (const char* end : ApplicationEvents::NETWORK_SWITCH_ENDS)
        EventManager::add(end, nullptr, openForWhatIsOwed);
}

void PopupWheel::setRollBought() {
    Log::i(LOG_CH, "Set Roll Bought On", OxaSocApi::network());
    PopupWheel* open = DialogManager::find<PopupWheel>();
    if (!open)
        return openForWhatIsOwed();
    open->_spinWaits = true;
    open->checkBoughtRoll();
}

Value PopupWheel::lastTurnTime() {
    return SharedManager::getSetting(SharedManager::KEY_COOKIES, SharedManager::LAST_WHEEL_TURN);
}

bool PopupWheel::canPush() {
    const bool wanted = player().mirel_level() > GameConstants::UNLOCK_WHEEL_OF_FORTUNE_LEVEL && !OxaSocApi::isNO() &&
                        lastTurnTime().truthy();
    Log::i(LOG_CH, "Can Push", wanted, "Network", OxaSocApi::network(), "Level", player().level());
    return wanted;
}

// Its life

PopupWheel::PopupWheel() : DialogOf("PopupWheel", {WHEEL_ARROW_ANGLE_DEG, WHEEL_ROTATION_COUNT}) {}

std::string PopupWheel::statName() const {
    return Stat::FROM_POPUP_WHEEL_OF_FORTUNE;
}

void PopupWheel::onData() {
    _prizes.emplace(data().prizes);
}

void PopupWheel::onLoadComplete() {
    const auto onPrice = [this](const std::optional<StorePrice>& answer) {
        takePrice(answer);
        DialogOf::onLoadComplete();
    };
    StorePrice::ask(Connection::PREFIX_WHEEL, onPrice, this);
}

void PopupWheel::onConstructComplete() {
    setToken("txt", "wheel_spin");
    field("txt").setAutoScale(true);
    wheel().setScale(DimensionManager::isPortrait() ? PORTRAIT_WHEEL_SCALE : 1);
    node("WheelOfFortune.WheelBg").setTouchable(false);
    hideNodes({"BtnSpinFree"});

    const StorePrice& price = runState<LastPrice>();
    setText("Button3Green.>.tfCurr", price.currency);
    _close = button("BtnCloseViolet", [this] { onCloseHandler(); });
    _buy = labelButton("Button3Green", {}, [this] { onBuyRollClick(); });
    _take = labelButton("ButtonGrabBig", {}, [this] { onGrabPrizeClick(); });
    _video = labelButton("BtnSpinVideo", {}, [this] { onVideoRetryClick(); });
    _buy->setText(price.amountText());
    _buy->showTopElement("IconCoin", false);
    _take->setText(LangManager::get("take_btn"));
    _video->setText(LangManager::get("change_reward_wheel"));

    // What is owed comes before anything is sold.
    setState(PaidSpins::isOwed() ? State::Rolling : State::Buy);
    updateWheelItems();
    EventManager::add(ApplicationEvents::SOCIAL_NETWORK_CHANGED, this, &PopupWheel::onNetworkChanged);
    DialogOf::onConstructComplete();
}

void PopupWheel::onShowComplete() {
    DialogOf::onShowComplete();
    if (!WheelPrizes::initialized())
        return hide();
    setState(State::Buy);
    resumePrize();
    checkBoughtRoll();
}

void PopupWheel::onCloseHandler() {
    Log::i(LOG_CH, "Close Click");
    _buy->setEnabled(false);
    hide();
}

void PopupWheel::onHide() {
    stopSpin();
    grabPrize();
}

void PopupWheel::onHideComplete() {
    onHide(); // a dialog that is closed by force has not had it
    DialogOf::onHideComplete();
}

void PopupWheel::onDispose() {
    if (_state == State::Purchasing)
        BackLoading::removeSpinner();
    // No owner: it comes back once this opening is over.
    if (_spinWaits)
        after(0, openForWhatIsOwed);
    DialogOf::onDispose();
}

// Its looks

void PopupWheel::setState(State state) {
    if (std::exchange(_state, state) == State::Purchasing)
        BackLoading::removeSpinner();
    const bool isIdle = state == State::Buy || state == State::Prize;
    if (isIdle)
        holdBackKey(false);

    const bool offersVideo = state == State::Prize && !_retryUsed && VideoOfferManager::isVideoOfferAvailable();
    _close->setEnabled(isIdle);
    _buy->setVisible(state == State::Buy);
    _take->setVisible(state == State::Prize && !offersVideo);
    _video->setVisible(offersVideo);
    _video->setTouch(true);
}

void PopupWheel::updateWheelItems() {
    for (DisplayObject* icon : std::exchange(_icons, {}))
        icon->dispose();
    if (WheelPrizes::initialized())
        _sectors = _prizes->layOut(MAX_FORTUNE_ITEMS);
    else
        Log::e(LOG_CH, "Error Build Wheel Items Not Initialized Data");
    for (int sector = 0; sector < MAX_FORTUNE_ITEMS; ++sector)
        showSector(sector, sector < std::ssize(_sectors) ? &_sectors[sector] : nullptr);
}

void PopupWheel::showSector(int sector, const WheelPrize* prize) {
    const std::string path = concat("WheelOfFortune.", sectorNode(sector).name());
    TextField& caption = field(path + ".tfCount");
    caption.setVisible(prize && !prize->text.empty());
    if (!prize)
        return;
    caption.setText(prize->text);
    caption.setAutoScale(true);

    Sprite& place = sprite(path + ".ContainerImage");
    const Rect area = place.boundsIn(&place);
    const Ref<DisplayObject> icon = _icons.emplace_back(TesselAssets::instance().getImage(prize->image));
    icon->setName(prize->image);
    tiltIcon(*icon, std::min({1.0, area.width / icon->width(), area.height / icon->height()}));
    icon->setPosition(area.x + area.width / 2, area.y + area.height / 2);
    place.add(icon);
}

void PopupWheel::animateWonItem() {
    try {
        wheel().setAlpha(WON_WHEEL_ALPHA);
        wheel().setTouchable(false);
        const Ref<Texture> texture = TesselAssets::instance().getTexture(_won->image);
        if (!texture)
            throw Error(concat("No picture ", _won->image));

        const auto effect = make<BoosterDiscoveryEffect>(make<Image>(texture));
        effect->setScale(WON_EFFECT_SCALE);
        const Ref<TextField> label = nameLabel(_won->name);
        label->setPosition(-label->width() / 2, effect->bounds().y);

        _wonDisplay = make<Sprite>();
        _wonDisplay->setTouchable(false);
        _wonDisplay->setPosition(wheel().position());
        _wonDisplay->add(effect);
        _wonDisplay->add(label);
        addAt(_wonDisplay, indexOf(&wheel()) + 1);
        if (const std::optional<int> sector = sectorOf(_won->id))
            _icons[*sector]->setVisible(false); // the name lies there
    } catch (const std::exception& error) {
        Log::e(LOG_CH, "Error Animate Won Item", error);
        hide();
    }
}

void PopupWheel::clearWonAnimation() {
    discard(_wonDisplay);
    for (const Ref<DisplayObject>& icon : _icons)
        icon->setVisible(true);
    wheel().setAlpha(1);
    wheel().setTouchable(true);
}

// Buying a spin

void PopupWheel::onBuyRollClick() {
    // A spin whose draw has failed is not sold twice.
    if (PaidSpins::isBought())
        return checkBoughtRoll();
    if (_store.purchasing())
        return;

    Log::i(LOG_CH, "Wheel Extra Spin Buy Start");
    holdBackKey(true);
    setState(State::Purchasing);
    BackLoading::addSpinner(1.5, 0.1, "PopupWheel Purchase");
    const auto onDone = [this] {
        Log::i(LOG_CH, "Wheel Extra Roll Purchase Complete");
        // The crediting has started the spin by now, unless it went to another network.
        if (_state == State::Purchasing)
            checkBoughtRoll();
    };
    _store.buy({.product = Connection::PREFIX_WHEEL, .price = runState<LastPrice>(), .from = "popup_wheel"}, onDone,
               [this](const std::string& reason) { onPurchaseFailed(reason); });
}

void PopupWheel::onPurchaseFailed(const std::string& reason) {
    Log::w(LOG_CH, "Wheel Extra Roll Purchase Failed", reason);
    // An earlier purchase may have arrived meanwhile, and the wheel turns for that.
    if (_state != State::Purchasing)
        return;
    setState(State::Buy);
    if (reason != Reason::CANCEL)
        hide();
}

void PopupWheel::onNetworkChanged() {
    if (_state == State::Purchasing)
        setState(State::Buy);
}

void PopupWheel::checkBoughtRoll() {
    if (!dialogActive || _state == State::Rolling || _state == State::Prize)
        return;
    _spinWaits = false;
    if (PaidSpins::isBought()) {
        Log::i(LOG_CH, "Found Bought Roll Force Roll");
        rollBought();
    } else if (_state == State::Purchasing) {
        Log::w(LOG_CH, "Failed Purchase Wheel Roll Not Bought");
        setState(State::Buy);
        hide();
    }
}

// The spin

void PopupWheel::rollBought() {
    setState(State::Rolling);
    _retryUsed = false;
    const auto onDrawn = [this](const Value& result) {
        startRoll(result, [](const WheelPrize& prize) {
            Log::i(LOG_CH, "Prize Received Clear Bought State");
            PaidSpins::spendOn(prize);
        });
    };
    Connection::wheel({}, onDrawn, [this](const std::string& reason) {
        Log::e(LOG_CH, "Error Roll Wheel", reason);
        setState(State::Buy);
    });
}

void PopupWheel::onVideoRetryClick() {
    Log::i(LOG_CH, "Video Offer Retry Button Click");
    if (_retryUsed || !VideoOfferManager::isVideoOfferAvailable())
        return onRetryFailed(Reason::DISABLED);
    _video->setTouch(false); // not disabled: the cross behind its tick would shine through
    const auto onFailed = [this](const std::string& reason) {
        Log::w(LOG_CH, "Error Show Video Offer", reason);
        onRetryFailed(reason);
    };
    VideoOfferManager::showVideoOffer().then([this] { rollAgain(); }, onFailed, this);
}

void PopupWheel::rollAgain() {
    // The dialog may have been closed behind the video, and its prize granted.
    if (!_won || _wonBy != Accounts::current())
        return;
    Log::i(LOG_CH, "Video Offer Complete Retry Wheel Roll");
    _retryUsed = true;
    setState(State::Rolling);
    const auto onDrawn = [this](const Value& result) {
        clearWonAnimation();
        startRoll(result, PaidSpins::replaceBy);
    };
    Connection::wheel({}, onDrawn, [this](const std::string& reason) {
        Log::e(LOG_CH, "Error Perform Roll Retry", reason);
        onRetryFailed(reason);
    });
}

void PopupWheel::onRetryFailed(const std::string& reason) {
    if (!_won)
        return;
    VideoOfferManager::showFailure(reason);
    setState(State::Prize);
}

void PopupWheel::startRoll(const Value& result, void (*keep)(const WheelPrize&)) {
    if (!result.isObject()) {
        Log::e(LOG_CH, "Error Roll Received Prize");
        return hide();
    }
    _prizes->countRoll();
    const std::optional<int> sector = sectorOf(result["prize"].toInt());
    if (!sector) {
        Log::e(LOG_CH, "Error Roll Prize Sector Not Found", result);
        return hide();
    }
    _won = _sectors[*sector];
    _wonBy = Accounts::current();
    keep(*_won);
    spinTo(*sector, [this] { onRollAnimationComplete(); });
}

void PopupWheel::onRollAnimationComplete() {
    Stat::resourceAdded(statName(), concat(_won->type, _won->id), _won->count, false);
    animateWonItem();
    const auto offerPrize = [this] {
        if (!_won)
            return;
        setState(State::Prize);
        offerRating();
    };
    after(PRIZE_STATE_DELAY_MS, offerPrize, this);
}

std::optional<int> PopupWheel::sectorOf(int prizeId) const {
    const auto found = std::ranges::find(_sectors, prizeId, &WheelPrize::id);
    return found == _sectors.end() ? std::nullopt : std::optional(static_cast<int>(found - _sectors.begin()));
}

// The prize

/// One that an earlier run has drawn, and could not grant.
void PopupWheel::resumePrize() {
    const std::optional<PaidSpins::Win> win = PaidSpins::win();
    if (!win)
        return;
    _won = win->prize;
    _wonBy = Accounts::current();
    _retryUsed = win->retryUsed;
    if (const std::optional<int> sector = sectorOf(_won->id))
        restAt(*sector);
    setState(State::Prize);
    animateWonItem();
}

void PopupWheel::offerRating() const {
    const bool isPleasing = _won->isCoins() || std::ranges::count(BEST_PRIZES, _won->id) > 0;
    if (isPleasing && !DialogManager::isPending(Dialogs::PopupRateApp) && RatePrompt::canShow())
        DialogManager::showDialog(Dialogs::PopupRateApp);
}

void PopupWheel::onGrabPrizeClick() {
    grabPrize();
    setState(State::Buy);
    GUIHelper::ignoreDoubleTap(*this); // the price takes the place of Take
    // No owner: a story that went out is reported, also when the dialog was closed meanwhile.
    const auto onPosted = [source = statName()](const std::string& postId) {
        Stat::feedPost(source, player().level(), player().network_id, postId);
    };
    OxaSocApi::fbAction({.action = FBAction::RECEIVE_A_PRIZE, .explicitlyShared = true, .onDone = {onPosted, nullptr}});
    updateWheelItems();
    checkBoughtRoll();
}

void PopupWheel::grabPrize() {
    if (!std::exchange(_won, std::nullopt))
        return;
    // After a change of network it stays in the books of the old one.
    if (_wonBy == Accounts::current())
        PaidSpins::grant();
    clearWonAnimation();
}

} // namespace game
