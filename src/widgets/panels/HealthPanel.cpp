#include "widgets/panels/HealthPanel.h"

#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/text/LangEvent.h"
#include "core/text/LangManager.h"
#include "core/time/Timestamp.h"
#include "engine/text/TextField.h"
#include "engine/tween/Scheduler.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "player/model/UserCraftItems.h"
#include "server/Connection.h"
#include "state/Dispatchers.h"
#include "state/ScreenState.h"
#include "state/ServerClock.h"
#include "ui/controls/Button.h"
#include "ui/controls/UIControlsFactory.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/view/GUIHelper.h"
#include "widgets/panels/MapLock.h"

#include <algorithm>

namespace game {

namespace {

constexpr int LONGEST_TICK_SECONDS = 10;
constexpr int HOUR = 3600;

} // namespace

HealthPanel::HealthPanel(DisplayObject* view) : BaseControl(view) {}

HealthPanel::~HealthPanel() = default;

void HealthPanel::initialize() {
    Log::add(LOG_CH, "Create");
    bindNodes();
    for (const char* change : {GameEvent::GAME_LIFE_CHANGED, GameEvent::GAME_LIFE_RESTORE_TIME_CHANGED})
        EventManager::add(change, _listening.get(), [this] { refresh(); });
    // A building may bring room for another life.
    GLOBAL_DISPATCHER().on(UserCraftItems::UDATE_CRAFT_ITEMS, _listening, [this] { refresh(); });
    EventManager::add(GameEvent::GAME_START_LEVEL, _listening.get(), [this] { dispose(); });
    UserBoosters::inst().on(UserBoosters::CHANGE, _listening, [this](Event& event) {
        const auto* ids = event.dataAs<std::vector<int>>();
        if (ids && std::ranges::count(*ids, ShopListItems::AMULET_OF_LIFE) > 0)
            refresh();
    });
    refresh();
}

void HealthPanel::bindNodes() {
    Sprite* view = getParent();
    _count = GUIHelper::getChildByPath<TextField>("tfCount", view);
    _time = GUIHelper::getChildByPath<TextField>("tfTime", view);
    for (TextField* text : {_count, _time}) {
        text->setAutoScale(true);
        text->setTouchable(false);
    }
    _infinity = GUIHelper::getChildByPath("InfiniteSymbol", view);
    _timeBack = GUIHelper::getChildByPath("BackElement", view);
    _timeBack->setWidth(_time->width() + 2 * (_time->x() - _timeBack->x()));
    _addButton = UIControlsFactory::createStatesButton(GUIHelper::getChildByPath("BtnAdd", view), onAddClick);
    const auto explain = [this] { _addButton->updateHintData(LangManager::get("life_hint"), width()); };
    LangManager::eventDispatcher().on(LangEvent::CHANGE_LANG, _listening, explain);
    explain();
}

void HealthPanel::destroy() {
    Log::add("[HealthPanel]::destroy");
    _listening->dispose();
}

void HealthPanel::setLocked(bool locked) {
    _locked = locked;
    if (!locked && !ended())
        refresh();
}

void HealthPanel::refresh() {
    if (_locked)
        return Log::add(LOG_CH, "Abort Update Panel Locked");
    UserBooster* amulet = UserBoosters::getBooster(ShopListItems::AMULET_OF_LIFE);
    const int amuletTime = amulet ? amulet->timeLeftSec() : 0; // first, because reading may end it
    const bool endless = amulet && amulet->count() > 0;
    const bool lacksLives = player().life() < player().max_life();
    _count->setText(std::to_string(player().life()));
    _count->setVisible(!endless);
    _infinity->setVisible(endless);
    _addButton->setVisible(!endless && lacksLives);

    const int wait = player().lifeRestoreRemainingTime();
    if (endless || wait > 0) {
        discard(_spacing); // the next life is not to wait for what this one needed
        return showCountdown(endless ? amuletTime : wait);
    }
    showCountdown(std::nullopt);
    if (lacksLives && !screenState().isGame())
        requestRefill();
    else
        discard(_spacing);
}

void HealthPanel::showCountdown(std::optional<int> seconds) {
    GUIHelper::setVisible(seconds.has_value(), {_time, _timeBack});
    if (seconds)
        _time->setText(Timestamp::formatTime(*seconds, *seconds >= HOUR ? 2 : 1));

    if (seconds && !_tick) {
        Log::add(LOG_CH, "Create Life Restore Timer");
        _tick = repeatCall(
            1, [this] { onTick(); }, 0, _listening);
    } else if (!seconds && _tick) {
        Log::add(LOG_CH, "Destroy Life Restore Timer");
        discard(_tick);
    }
}

/// While the machine sleeps the countdown stands still, but the lives go by the calendar. It may also have slept
/// before there was a panel, so the first tick asks too.
void HealthPanel::onTick() {
    const std::int64_t now = ServerClock::getUnixTime();
    if (now - std::exchange(_tickedAtSec, now) > LONGEST_TICK_SECONDS && !player().isFullLife() &&
        !screenState().isGame())
        Connection::checkUserLife();
    refresh();
}

void HealthPanel::requestRefill() {
    if (_spacing)
        return;
    const auto lookAgain = [this] {
        _spacing = nullptr;
        refresh();
    };
    _spacing = call(MAX_TIMEOUT_TIME_SECONDS, lookAgain, _listening);
    Connection::checkUserLife();
}

void HealthPanel::onAddClick() {
    if (MapLock::byTutorial())
        return Log::w(LOG_CH, "Abort Add Lives Click Tutorial Running");
    if (DialogManager::isPending(Dialogs::PopupBuyLifes))
        return Log::add(LOG_CH, "Abort Add Lives Click Dialog Already Pending");
    SoundManager::playSound(MSound::CLICK);
    MapLock::forAMoment();
    DialogManager::showDialog(Dialogs::PopupBuyLifes);
}

} // namespace game
