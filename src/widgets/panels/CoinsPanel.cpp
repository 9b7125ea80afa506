#include "widgets/panels/CoinsPanel.h"

#include "analytics/KeltoStat.h"
#include "core/events/BodyEvent.h"
#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/text/LangEvent.h"
#include "core/text/LangManager.h"
#include "engine/text/TextField.h"
#include "engine/time/Clock.h"
#include "match3/screen/LevelScreen.h"
#include "match3/turn/FruitGame.h"
#include "player/User.h"
#include "player/actions/ActionsCoins.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"
#include "ui/controls/Button.h"
#include "ui/controls/UIControlsFactory.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/view/GUIHelper.h"
#include "widgets/panels/MapLock.h"

namespace game {

CoinsPanel::CoinsPanel(DisplayObject* view, DisplayObject* badge) : BaseControl(view), _badge(badge) {}

CoinsPanel::~CoinsPanel() = default;

void CoinsPanel::initialize() {
    _coins = player().coins();
    _count = GUIHelper::getChildByPath<TextField>("tfCount", getParent());
    _count->setAutoScale(true);
    _count->setTouchable(false);
    _count->setText(std::to_string(_coins));
    if (DisplayObject* shine = GUIHelper::getChildByPath("BtnAddOver", getParent()))
        shine->setTouchable(false);
    _addButton = UIControlsFactory::createStatesButton(GUIHelper::getChildByPath("BtnAdd", getParent()),
                                                       [this] { addButtonClick(); });

    EventManager::add(GameEvent::GAME_COINS_CHANGED, _listening.get(), [this] { setCoins(player().coins()); });
    GLOBAL_DISPATCHER().on(NetworkEvent::UPDATE_USER, _listening, [this] { followPlayer(); });
    ActionsCoins::dispatcher().on(ActionsCoins::CHANGE, _listening, [this] { updatePanel(); });
    GLOBAL_DISPATCHER().on(BodyEvent::COINS_ACTION_COMPLETE, _listening, [this] { updatePanel(); });
    LangManager::eventDispatcher().on(LangEvent::CHANGE_LANG, _listening, [this] { showTexts(); });
    showTexts();
}

void CoinsPanel::showTexts() {
    _addButton->updateHintData(LangManager::get("gold_bullion"), width());
    updatePanel();
}

void CoinsPanel::destroy() {
    _listening->dispose();
    _addButton->dispose();
    _badge = nullptr;
}

/// The player's record takes the same news in, perhaps after this panel; then "coinsChanged" follows.
void CoinsPanel::followPlayer() {
    setCoins(player().coins());
    updatePanel();
}

void CoinsPanel::setCoins(int coins) {
    _coins = coins;
    if (!ended() && !pending(_refresh))
        _refresh = after(
            REFRESH_DELAY_MS, [this] { _count->setText(std::to_string(_coins)); }, _listening);
}

void CoinsPanel::updatePanel() {
    if (!_badge)
        return;
    _badge->setTouchable(false);
    _badge->setVisible(ActionsCoins::isActions(player().modePayer()));
    GUIHelper::setText(LangManager::get("mega_sale"), "tfAction", _badge);
    GUIHelper::setText("SALE", "tfCount", _badge);
}

void CoinsPanel::addButtonClick() {
    if (MapLock::byTutorial())
        return Log::w("Lock by map tutorial");
    Log::add("click on coins button");
    const FruitGame* game = FruitGame::instance();
    if (game && !game->panel()->isActive())
        return Log::add("Coins click skip: booster active or field not active");
    MapLock::forAMoment();
    SoundManager::playSound(MSound::CLICK);
    DialogManager::showDialog(
        Dialogs::PopupBuyCoins({.statType = game ? KeltoStat::POPUP_BUY_COINS_GAME : KeltoStat::POPUP_BUY_COINS_MAP}));
}

void CoinsPanel::setTouch(bool touch) {
    _addButton->setTouch(touch);
    BaseControl::setTouch(touch);
}

} // namespace game
