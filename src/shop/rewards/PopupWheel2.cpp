/*
 * Runs the dialog in which a mine's wheel is turned for resources, free once the wait is over and
 * for a price before that. The free, paid and friend retry paths all hand their roll to
 * onWheelRollStartDataReceived(), which turns the wheel; the end of the turn builds the prize, and
 * taking it leads back to awaitSpin(). setState() lays out the controls for each stage, while the
 * busy flag holds off closing during a requested roll. Taking, closing and the tutorial share
 * _collectPending, which lets a prize's collect animation start only once.
 */
#include "shop/rewards/PopupWheel2.h"

#include "analytics/KeltoStat.h"
#include "analytics/Stat.h"
#include "assets/TesselAssets.h"
#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/events/MapMineEvent.h"
#include "core/events/MapTutorialEvent.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "core/time/Timestamp.h"
#include "core/util/Utils.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "player/catalog/CraftResources.h"
#include "server/Connection.h"
#include "server/WheelOfFortune.h"
#include "social/OxaSocApi.h"
#include "social/friends/FriendsLock.h"
#include "state/Dispatchers.h"
#include "state/TutorialState.h"
#include "ui/controls/CheckBox.h"
#include "ui/images/ImageLoader.h"
#include "ui/view/GUIHelper.h"
#include "widgets/mine/MineController.h"

#include <algorithm>

namespace game {
namespace {

constexpr double POINTER_DEGREES = -45;
constexpr int FULL_TURNS = 2;
/// Each lights a badge; from the second on, each wins one more sector.
constexpr int STARS_LEVELS[] = {5, 10, 15};

// An absolute scale, not a factor on the fitted one: an icon that sits in its sector at 0.4 grows
// to 1.2 and then returns to 0.4.
constexpr double WON_ICON_SCALE = 1.2;
constexpr double SHARE_BOX_ALPHA = 0.5;
constexpr int PHOTO_CORNER = 20;
constexpr double TUTORIAL_TAKE_MS = 1000;
constexpr double COLLECT_AFTER_CLOSE_MS = 500;

constexpr const char* PHOTO = "AvatarFrameSpin|BtnSpinFriend.FriendAvatar.ContainerImage";

void tellTutorial(const char* event) {
    displayDispatcher().dispatch(GameEvent(event));
}

void fadeTo(DisplayObject& node, bool shown) {
    tween(&node, shown ? 0.4 : 0.2)->to("alpha", shown ? 1 : 0)->owner(&node);
}

} // namespace

// Its life

PopupWheel2::PopupWheel2() : DialogOf("PopupWheel2", {POINTER_DEGREES, FULL_TURNS}) {}

PopupWheel2::~PopupWheel2() = default;

std::string PopupWheel2::statName() const {
    return Stat::FROM_POPUP_WHEEL_OF_FORTUNE_MINE;
}

DisplayObject* PopupWheel2::getSpinWheelButton() {
    return findNode("BtnSpinFree|Button4Green");
}

// An unknown mine stops the dialog here, so the later code can use _mine without a check. A star
// count of zero in the data counts as not given and is looked up by the mine's id instead.
void PopupWheel2::onData() {
    _mine = CraftResources::getMineData(data().id);
    if (!_mine)
        throw Error(concat("There is no mine ", data().id));
    _stars = data().collectedStars != 0 ? data().collectedStars : MineController::getMineStarsById(data().id);
}

// The controls must exist before awaitSpin(), because setState() uses the buttons and the share
// box without checking them. What is inside the try block may fail and is only logged: the dialog
// then still opens, with whatever icons, badges or friend it got so far. The close button stays
// away during the tutorial, which takes the prize and hides the dialog by itself.
void PopupWheel2::onConstructComplete() {
    createElements();
    showClose(!tutorialState().isRunning && !tutorialState().onScreen);
    try {
        initWheelItems();
        showStars(false);
        initFriend();
    } catch (const std::exception& error) {
        Log::e(LOG_CH, "Error Create Elements", error);
    }
    awaitSpin();
    DialogOf::onConstructComplete();
}

void PopupWheel2::createElements() {
    wheel().setTouchable(false);
    setToken("tfFreeSpinTimer", "next_free_spin");
    setToken("GrabPrize.tfTitle", "win");
    setToken("GrabPrize.tfCheckBox", "share_btn");
    field("PanelTimeWheel.txt").setAutoScale(true);

    node(PHOTO).setTouchable(false);
    _photo = make<ImageLoader>(&node(PHOTO), 1, PHOTO_CORNER);
    _share = make<CheckBox>(&node("GrabPrize.CheckBox"), assetManager()->getTexture("CheckBox"),
                            assetManager()->getTexture("CheckBox_002"));
    _share->setAlpha(SHARE_BOX_ALPHA);

    const auto silentButton = [this](std::string_view path, void (PopupWheel2::*handler)()) {
        return labelButton(
            path, {}, [this, handler] { (this->*handler)(); }, Click::Silent);
    };
    _free = lockable(silentButton("BtnSpinFree", &PopupWheel2::onRollWheelFreeHandler));
    _paid = lockable(silentButton("Button4Green", &PopupWheel2::onRollWheelPaidHandler));
    lockable(silentButton("BtnSpinFriend", &PopupWheel2::onFriendRetryHandler));
    // Unlike the three spin buttons, this one is not passed to lockable(), so the handlers switch
    // it on and off separately from enableBtnDialog().
    _take = silentButton("GrabPrize.ButtonGrabShare", &PopupWheel2::onTakeShareHandler);
    _take->setText(LangManager::get("take_btn"));
    _paid->setText(std::to_string(price()));
    _paid->showTopElement("social_icons", false);
    button(
        "BtnCloseViolet", [this] { onCloseHandler(); }, Click::Silent);
}

void PopupWheel2::initWheelItems() {
    for (int sector = 0; sector < MAX_FORTUNE_ITEMS; ++sector) {
        Sprite& place = sectorNode(sector);
        GUIHelper::hideChildByPath("tfCount", &place);
        // Sectors beyond the mine's resources stay empty and get no entry. _sectors therefore has
        // no gaps, and its index is also the sector's number on the wheel.
        if (sector >= std::ssize(_mine->resources))
            continue;

        const int resource = _mine->resources[sector].id;
        const Ref<DisplayObject> icon =
            TesselAssets::instance().getImage(CraftResources::getResourceTextureName(resource));
        const Rect area = place.boundsIn(&place);
        // The smaller ratio lets the icon fit both ways: for an area of 60 by 40 and an icon of
        // 100 by 100 it is 0.4, and the position becomes 20, 20. The scale is kept in _sectors
        // because the winning animation has to bring the icon back to it.
        const double scale = std::min(area.width / icon->width(), area.height / icon->height());
        icon->setName("resIcon");
        icon->setPosition(icon->width() * scale / 2, icon->height() * scale / 2);
        tiltIcon(*icon, scale);
        place.add(icon);
        _sectors.push_back({resource, icon, scale});
    }
}

/// All badges come in unlit; those that are `earned` light up afterwards.
void PopupWheel2::showStars(bool earned) {
    for (int badge = 1; const int stars : STARS_LEVELS) {
        // With 12 stars the badges for 5 and 10 light up and the one for 15 does not. While the
        // tutorial is on screen all of them light up, whatever the count.
        const bool isLit = earned && (_stars >= stars || tutorialState().onScreen);
        for (const auto& [look, shown] : {std::pair("Active", isLit), std::pair("Inactive", !isLit)}) {
            TextField& number = field(concat("tf", look, badge));
            number.setText(std::to_string(stars));
            number.setAutoScale(true);
            for (DisplayObject* part :
                 {&node(concat("Star", look, "Wheel", badge)), static_cast<DisplayObject*>(&number)})
                earned ? fadeTo(*part, shown) : part->setAlpha(shown ? 1 : 0);
        }
        ++badge;
    }
}

void PopupWheel2::onShowComplete() {
    DialogOf::onShowComplete();
    guarded([this] { showStars(true); });
    tellTutorial(GameEvent::TUTORIAL_WHEEL_READY);
    resumePurchase(data().autoBuy, [this](int) { onRollWheelPaidHandler(); });
}

void PopupWheel2::onCloseHandler() {
    if (isBusy())
        return;
    enableBtnDialog(false);
    playClick();
    // No owner: it plays over the map.
    if (std::exchange(_collectPending, false))
        after(COLLECT_AFTER_CLOSE_MS, [prize = _prize] { prize.playCollectAnimation(); });
    hide();
}

void PopupWheel2::onDispose() {
    _sectors.clear();
    DialogOf::onDispose();
}

// Its states

void PopupWheel2::setState(State state) {
    // Answers and timers can arrive after the dialog was released, when its controls must no
    // longer be touched.
    if (released())
        return Log::w(LOG_CH, "Abort Change State No Instance");
    _state = state;
    // At most one countdown may be running. One left over from the waiting state would later
    // switch a prize or a turning wheel to the free state.
    cancel(_countdown);
    // Every change of state unlocks the buttons, so a caller that needs them locked has to lock
    // them again afterwards, as onFriendInvited() does.
    enableBtnDialog(true);

    const bool isFree = state == State::Free;
    const bool isWaiting = state == State::Countdown;
    const bool isPrize = !isFree && !isWaiting;
    const bool asksFriend = state == State::PrizeFriendRetry;
    const bool isTutorial = state == State::PrizeTutorial;
    const std::pair<const char*, bool> shown[] = {
        {"WheelOfFortune", !isPrize},          {"tfFreeSpin", isFree || asksFriend},
        {"BtnSpinFree", isFree || isTutorial}, {"Button4Green", isWaiting},
        {"PanelTimeWheel", isWaiting},         {"tfFreeSpinTimer", isWaiting},
        {"BtnSpinFriend", asksFriend},         {"GrabPrize", isPrize},
    };
    for (const auto& [path, visible] : shown)
        showNode(path, visible);
    const bool isQuiet = isFree && tutorialState().onScreen;
    setText("tfFreeSpin", isQuiet ? "" : LangManager::get(asksFriend ? "ask_friend" : "free_spin"));

    const bool canTake = isPrize && !isTutorial;
    _free->setEnabled(!isTutorial);
    _take->setVisible(canTake);
    _take->setEnabled(true);
    showShareBox(canTake && !OxaSocApi::isNO() && NetworkChecker::getNetworkAvailable());
    // The box starts ticked where it is offered and unticked where it is not, so nothing is posted
    // for a player who never saw it. Hiding it later leaves the tick alone, which
    // onTakeShareHandler() relies on.
    _share->setSelected(_share->visible());

    if (isPrize)
        _prize.fillSlots(sprite("GrabPrize"));
    if (isWaiting)
        updateCountdown();
}

void PopupWheel2::awaitSpin() {
    setState(timeLeft() > 0 ? State::Countdown : State::Free);
}

// Each tick schedules just the next one. When the wait is over this calls back into setState(),
// which ends there, because the free state starts no countdown.
void PopupWheel2::updateCountdown() {
    if (timeLeft() <= 0)
        return setState(State::Free);
    setText("PanelTimeWheel.txt", Timestamp::formatTime(timeLeft()));
    _countdown = after(
        1000, [this] { updateCountdown(); }, this);
}

void PopupWheel2::showClose(bool visible) {
    showNode("BtnCloseViolet", visible);
    if (DisplayObject* background = findNode("BtnCloseVioletBG|BgBtnClose"))
        background->setVisible(visible);
}

void PopupWheel2::showShareBox(bool visible) {
    _share->setVisible(visible);
    showNode("GrabPrize.tfCheckBox", visible);
}

// The spin

void PopupWheel2::onRollWheelFreeHandler() {
    if (timeLeft() > 0) // the clock has been set back
        return awaitSpin();
    // The wait can run out before the next tick of the countdown has changed the state.
    if (_state != State::Free)
        setState(State::Free);
    _isPaidSpin = false;
    playClick();
    // The prepared roll is moved out of the data, so it serves one spin; a later one goes through
    // requestRoll().
    if (const Value fixed = std::exchange(data().rollData, Value()); fixed.isObject())
        onWheelRollStartDataReceived({fixed["wonResources"], fixed["winSector"].toInt()});
    else
        requestRoll();
    dispatch(MapTutorialEvent(MapTutorialEvent::STEP_END));
    tellTutorial(GameEvent::TUTORIAL_START_FREE_BTN);
}

void PopupWheel2::onRollWheelPaidHandler() {
    if (_state != State::Countdown)
        setState(State::Countdown);
    playClick();
    if (canPay(price(), data().autoBuy, 1)) {
        hideNodes({"PanelTimeWheel", "tfFreeSpinTimer"});
        // Rules out the friend retry, which onPrizeAnimationComplete() offers only after a spin
        // that was not paid.
        _isPaidSpin = true;
        // Back from the coin shop the wait may be over, and then the roll takes nothing.
        if (timeLeft() > 0)
            Stat::paymentVirtualComplete(KeltoStat::PAY_FROM_WHEEL, concat("mine_", _mine->id), price(), 1);
        requestRoll();
    }
    tellTutorial(GameEvent::TUTORIAL_START_FREE_BTN);
}

void PopupWheel2::requestRoll() {
    setBusy(true);
    enableBtnDialog(false);
    cancel(_countdown); // its end would offer a free spin on a wheel that turns
    // A failed request must clear the busy flag, or the dialog could not be closed. awaitSpin()
    // then unlocks the buttons and restarts the countdown if there is still time left.
    const auto onFailed = [this](const std::string& reason) {
        Log::e(LOG_CH, "Error Request Roll Data", reason);
        setBusy(false);
        awaitSpin();
    };
    MineController::rollWheel(
        _mine->id, [this](const MineRoll& roll) { onWheelRollStartDataReceived(roll); }, onFailed, this);
}

void PopupWheel2::onWheelRollStartDataReceived(const MineRoll& roll) {
    _wonResources = roll.wonResources;
    // The roll counts sectors from 1 and _sectors from 0, so winSector 3 means index 2. A number
    // outside the range turns nothing and gives the close button back.
    const bool isKnown = roll.winSector >= 1 && roll.winSector <= std::ssize(_sectors);
    setBusy(isKnown);
    showClose(!isKnown);
    if (!isKnown)
        return Log::e(LOG_CH, "Error No Winner In Roll Data", roll.winSector);
    enableBtnDialog(false);
    spinTo(roll.winSector - 1, [this, winner = roll.winSector - 1] { onWheelRollAnimationComplete(winner); });
}

void PopupWheel2::onWheelRollAnimationComplete(int winner) {
    // The number of levels reached is the number of sectors won, but never less than one: 4 stars
    // and 5 stars both win one, 12 stars win two, 15 win three. The extra ones follow the winner
    // and wrap round at the end of the wheel, so winner 3 with 12 stars takes sectors 3 and 4.
    // Empty sectors are skipped. The winner itself was checked against _sectors, so the first pass
    // always adds a resource and sets `last`.
    const auto earned = std::ranges::count_if(STARS_LEVELS, [this](int stars) { return _stars >= stars; });
    std::vector<int> resources;
    Ref<Tween> last;
    for (int n = 0; n == 0 || n < earned; ++n) {
        const int sector = (winner + n) % MAX_FORTUNE_ITEMS;
        if (sector >= std::ssize(_sectors))
            continue;
        const auto& [resource, icon, scale] = _sectors[sector];
        resources.push_back(resource);
        // The way back is created first so that the growth can name it as its successor. All icons
        // take equally long, so the end of the last one stands for all.
        last = tween(icon, 0.3, "easeInOutBack")->to("scale", scale)->owner(this);
        tween(icon, 0.5, "easeInOutBack")->to("scale", WON_ICON_SCALE)->next(last)->owner(this);
    }
    last->onDone([this] { onPrizeAnimationComplete(); });

    // Replaces the prize of an earlier roll, so after a friend retry only the new one is left to
    // collect.
    _prize = MinePrize(std::move(resources));
    _collectPending = true;
    _prize.report(statName());
    EventManager::call(ROLL_COMPLETE);
}

// Also called when the friend retry's roll fails. _retryUsed is set by then, so the player gets
// the first prize again, without a second offer to ask a friend.
void PopupWheel2::onPrizeAnimationComplete() {
    setBusy(false);
    if (tutorialState().isRunning || tutorialState().isMapTutorial) {
        setState(State::PrizeTutorial);
        after(
            TUTORIAL_TAKE_MS, [this] { onTutorialTake(); }, this);
        return;
    }
    const bool asksFriend = _friend && !_isPaidSpin && !_retryUsed && NetworkChecker::getNetworkAvailable();
    setState(asksFriend ? State::PrizeFriendRetry : State::Prize);
}

// The prize

void PopupWheel2::onTakeShareHandler() {
    _take->setEnabled(false);
    showShareBox(false);
    enableBtnDialog(false);
    showClose(true);
    EventManager::add(MapMineEvent::WHEEL_UPDATE_TIME, this, &PopupWheel2::onResetTime);
    if (_share->isSelected())
        _prize.post(_mine->name, statName());
    // The wheel is offered again only after the collect animation. If nothing is pending, neither
    // happens, which is what the tutorial's path uses.
    if (std::exchange(_collectPending, false))
        _prize.playCollectAnimation([this] { awaitSpin(); }, this);
}

void PopupWheel2::onTutorialTake() {
    // Must come before the call below, which would otherwise play the animation and return to the
    // wheel while the dialog is hiding.
    _collectPending = false;
    onTakeShareHandler();
    tellTutorial(GameEvent::TUTORIAL_WHEEL_ROLL_END);
    hide();
}

// Listens for one event only; the next taken prize subscribes again. An event without data leaves
// the mine's time as it was. During a roll the new time is only stored, since awaitSpin() would
// unlock the buttons, and the next awaitSpin() picks it up.
void PopupWheel2::onResetTime(MapMineEvent& event) {
    EventManager::remove(MapMineEvent::WHEEL_UPDATE_TIME, this, &PopupWheel2::onResetTime);
    if (const Value* news = event.dataAs<Value>())
        _mine->setTimeLeftToRestore((*news)["msecs_before_next_roll"].toNumber());
    if (!isBusy())
        awaitSpin();
}

// The friend

void PopupWheel2::initFriend() {
    // Runs at the start and again after a failed invitation, to draw another friend. With nobody
    // to draw, _friend stays null and no retry is offered.
    _photo->clear();
    _friend = nullptr;
    if (!_mine->retryForFriendAvailable)
        return Log::i(LOG_CH, "Friend Invite Disabled");
    std::vector<Ref<SocApiUser>> friends = Connection::getFriends(Connection::ROLL_BY_FRIEND);
    _friend = Utils::arrayRandomPop(friends).value_or(nullptr);
    if (_friend)
        _photo->load(_friend->photo);
}

void PopupWheel2::onFriendRetryHandler() {
    if (!_friend)
        return Log::e(LOG_CH, "Error Retry Roll No Friend Object Set");
    // The prize cannot be taken while the invitation is under way, or the player could collect it
    // and still roll again.
    _take->setEnabled(false);
    enableBtnDialog(false);
    const auto onFailed = [this] {
        Log::w(LOG_CH, "Error Request Friend");
        _take->setEnabled(true);
        enableBtnDialog(true);
        initFriend();
    };
    Connection::friendRequest(
        _friend->network_id, Connection::ROLL_BY_FRIEND, 1, [this] { onFriendInvited(); }, onFailed, onFailed,
        statName(), this);
}

void PopupWheel2::onFriendInvited() {
    Stat::inviteSingle(statName(), {_friend->network_id});
    FriendsLock::instance().addToLock(_friend->network_id, Connection::ROLL_BY_FRIEND);
    // Set before the roll is requested, so the one retry counts as used even if that request
    // fails.
    _retryUsed = true;
    setState(State::Free);
    // setState() has just unlocked the buttons and shown the free one. They are locked again, and
    // closing is hidden, until the retry's result arrives.
    enableBtnDialog(false);
    showClose(false);
    const auto onFailed = [this](const std::string& reason) {
        Log::e(LOG_CH, "Error Request Roll Data For Friend Retry", reason);
        onPrizeAnimationComplete();
    };
    MineController::retryRollWheel(
        _mine->id, _wonResources, [this](const MineRoll& roll) { onWheelRollStartDataReceived(roll); }, onFailed, this);
}

/// The tutorial's roll waits for no cooldown. The roll is charged by the save's wait, which the mine does not know
/// after a start or a login.
int PopupWheel2::timeLeft() const {
    if (const auto* opened = request().record<MineWheelData>(); opened && opened->rollData.isObject())
        return 0;
    const double saved = WheelOfFortune::getSecondsBeforeRollMine(std::to_string(_mine->id));
    // The longer of the two waits counts, and fractions round up so that the free spin does not
    // come early: 0 from the mine and 12.3 from the save give 13.
    return std::max(_mine->getTimeLeftToRestore(), toInt32(std::ceil(saved)));
}

/// What the roll takes.
int PopupWheel2::price() const {
    // A price of zero means that the mine sets none, so the default applies.
    return _mine->wheelPrice != 0 ? _mine->wheelPrice : WheelOfFortune::DEFAULT_MINE_ROLL_PRICE;
}

} // namespace game
