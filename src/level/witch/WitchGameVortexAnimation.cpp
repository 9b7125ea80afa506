#include "level/witch/WitchGameVortexAnimation.h"

#include "analytics/KeltoStat.h"
#include "assets/TesselAssets.h"
#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/text/LangManager.h"
#include "engine/input/TouchEvent.h"
#include "engine/tween/Scheduler.h"
#include "level/screen/BoosterPanel.h"
#include "match3/board/FruitField.h"
#include "match3/screen/LevelScreen.h"
#include "match3/turn/FruitGame.h"
#include "player/User.h"
#include "player/catalog/Booster.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "server/Connection.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/hint/HintMarker.h"

#include <numbers>

namespace game {

namespace {

LevelScreen& levelScreen() {
    return *FruitGame::instance()->panel();
}

Tween* scaleTo(DisplayObject* picture, double scale, double seconds) {
    return tween(picture, seconds)->to("scale", scale)->owner(picture);
}

/// The same with one turn.
Tween* spinTo(DisplayObject* picture, double scale, double seconds) {
    const auto turn = [picture](double angle) { picture->setRotation(angle); };
    return scaleTo(picture, scale, seconds)->to([] { return 0.0; }, turn, 2 * std::numbers::pi);
}

Ref<DisplayObject> unseenPicture(const std::string& name, double scale) {
    const Ref<DisplayObject> picture = TesselAssets::instance().getImage(name);
    picture->centerPivot();
    picture->setScale(scale);
    picture->setAlpha(0);
    picture->setTouchable(false);
    return picture;
}

} // namespace

WitchGameVortexAnimation::WitchGameVortexAnimation(const Booster& offer, std::function<void()> onAimed)
    : _onAimed(std::move(onAimed)), _image(offer.image()), _name(offer.name()) {
    for (const BoosterPanel::Entry& entry : BoosterPanel::boostersList)
        if (_image == entry.img)
            _booster = ShopListItems::getBoosterById(entry.name);
}

void WitchGameVortexAnimation::play() {
    add(_vortex = unseenPicture("vortex", 0.3));
    add(_picture = unseenPicture(_image, 0.4));
    if (_booster)
        addMarker();
    appear();
}

void WitchGameVortexAnimation::addMarker() {
    const Rect size = _picture->boundsIn(_picture);
    const auto marker = make<HintMarker>(size.width, size.height, 0, 0);
    marker->setName("hint_marker");
    marker->centerPivot();
    marker->on(TouchEvent::TOUCH, this, &WitchGameVortexAnimation::onTouch);
    add(_marker = marker);
    showHint();
}

void WitchGameVortexAnimation::showHint() {
    _shownPrice = _booster->chargedPrice();
    std::string hint = LangManager::get("booster_" + _name + "_hint");
    if (!UserBoosters::hasBooster(_booster->id()))
        hint += "\n" + LangManager::get("cost_hint", _shownPrice) + "($)";
    _marker->setHint(std::move(hint));
}

// The loop

void WitchGameVortexAnimation::appear() {
    scaleTo(_vortex, 0.3, 0.4)->onDone([this] { spinVortex(); });
    scaleTo(_picture, 0.62, 0.3)->to("alpha", 1)->delay(1.1)->onDone([this] { pulseBooster(); });
}

void WitchGameVortexAnimation::grow() {
    spinVortex();
    pulseBooster();
}

void WitchGameVortexAnimation::spinVortex() {
    Tween* turns = spinTo(_vortex, 1.2, 1)->repeat(10)->onDone([this] { shrink(); });
    Tween* widen = spinTo(_vortex, 1.2, 0.7)->next(turns);
    spinTo(_vortex, 0.4, 0.1)->to("alpha", 1)->next(widen);
}

void WitchGameVortexAnimation::pulseBooster() {
    Tween* pulses = scaleTo(_picture, 0.8, 0.5)->repeat(20)->reverse()->onDone([this] { shrink(); });
    scaleTo(_picture, 1.12, 0.8)->next(pulses);
}

/// Whichever side comes here first ends the other.
void WitchGameVortexAnimation::shrink() {
    scheduler().removeTweens(_vortex);
    scheduler().removeTweens(_picture);
    scaleTo(_picture, 0.2, 0.2);
    spinTo(_vortex, 0.4, 0.4)->onDone([this] { grow(); });
}

// The tap

void WitchGameVortexAnimation::onTouch(TouchEvent& event) {
    if (!event.touch(this, TouchPhase::Ended) || _buying)
        return;
    const BoosterControls::Press outcome = levelScreen().boosters().press(_booster->id());
    if (outcome == BoosterControls::Press::Taken)
        return followField();
    if (outcome != BoosterControls::Press::NotOwned)
        return;
    if (isDearer()) {
        showHint();
        EventManager::dispatch(GameEvent(GameEvent::UI_UPDATE_HINT));
    } else {
        player().canBuy(_booster->chargedPrice()) ? buyAndUse() : awaitCoins();
    }
}

/// A sale may have ended since the tooltip was written.
bool WitchGameVortexAnimation::isDearer() const {
    return _booster->chargedPrice() > _shownPrice;
}

void WitchGameVortexAnimation::buyAndUse() {
    GLOBAL_DISPATCHER().off(std::exchange(_coinsListener, 0));
    const auto onBought = [this] {
        _buying = false;
        if (levelScreen().boosters().press(_booster->id()) == BoosterControls::Press::Taken)
            followField();
    };
    const auto onFailed = [this] { _buying = false; };
    _buying = true;
    if (!Connection::buyBoosterForSeeds(*_booster, onBought, onFailed, KeltoStat::PAY_FROM_GAME, this))
        onFailed();
}

void WitchGameVortexAnimation::awaitCoins() {
    DialogManager::showDialog(Dialogs::PopupBuyCoins({}));
    GLOBAL_DISPATCHER().off(_coinsListener);
    _coinsListener = GLOBAL_DISPATCHER().on(NetworkEvent::UPDATE_USER, this, [this] {
        if (!isDearer() && player().canBuy(_booster->chargedPrice()))
            buyAndUse();
    });
}

void WitchGameVortexAnimation::followField() {
    FruitField* field = FruitGame::instance()->field();
    field->off(_fieldListener);
    _fieldListener = field->on(TouchEvent::TOUCH, this, [this, field](TouchEvent& event) {
        if (!event.touch(field, TouchPhase::Began))
            return;
        field->off(std::exchange(_fieldListener, 0));
        if (levelScreen().checkUseBooster())
            _onAimed();
    });
}

} // namespace game
