#include "level/screen/BoosterPanel.h"

#include "analytics/KeltoStat.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "engine/base/Callback.h"
#include "engine/tween/Scheduler.h"
#include "level/screen/BoosterButton.h"
#include "level/screen/Hud.h"
#include "match3/screen/BoosterControls.h"
#include "player/User.h"
#include "player/catalog/Booster.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "server/Connection.h"
#include "ui/controls/Button.h"
#include "ui/controls/UIControlsFactory.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/view/GUIHelper.h"

#include <algorithm>

namespace game {

namespace {

constexpr double PULSE_TIME = 0.8;
constexpr double TUTORIAL_GLOW_SCALE = 1.5;

} // namespace

BoosterPanel::BoosterPanel(GUIView& screen, BoosterControls& controls) : _screen(screen), _controls(controls) {}

BoosterPanel::~BoosterPanel() = default;

void BoosterPanel::made() {
    _row = &_screen.sprite(Hud::TRAY);
    _panel = &_screen.sprite(Hud::APPLY);
    for (int n = 1; const Entry& entry : boostersList) {
        addButton(n++, entry);
        addPictures(entry);
    }
    _apply = &_screen.node(Hud::APPLY + TesselBaseDialog::oriented(".BtnUse"));
    _cancel = &_screen.node(Hud::APPLY + TesselBaseDialog::oriented(".BtnNotUsed"));
    UIControlsFactory::createStatesButton(_apply, [this] { _controls.onBoosterApplyHandler(); });
    UIControlsFactory::createStatesButton(_cancel, [this] { _controls.pressCancel(); });
    update();
}

void BoosterPanel::addButton(int n, const Entry& entry) {
    Booster* booster = ShopListItems::getBoosterById(entry.name);
    if (DisplayObject* node = _row->find(concat("ItemBooster", n)))
        _buttons[entry.name] = make<BoosterButton>(
            node, [this, booster] { handlerClickBooster(*booster); }, booster);
}

void BoosterPanel::addPictures(const Entry& entry) {
    const bool portrait = DimensionManager::isPortrait();
    const Rect room = _panel->boundsIn(_panel);
    const Ref<DisplayObject> image = _screen.picture(entry.img);
    image->setName(std::to_string(entry.name));
    image->setScale(portrait ? 1.1 : 0.7);
    image->setPosition(portrait ? Point{room.center().x - image->width() / 2, 0}
                                : Point{0, room.center().y - image->height() / 2});
    _panel->add(image);

    const Ref<DisplayObject> glow = makeGlow(entry);
    glow->setName(concat("back_", entry.name));
    glow->setScale(portrait ? 1.5 : 0.8);
    glow->setPosition(image->bounds().center());
    _panel->addAt(glow, 0);
}

/// Around its origin.
Ref<DisplayObject> BoosterPanel::makeGlow(const Entry& entry) const {
    const Ref<DisplayObject> glow = _screen.picture(entry.glow);
    glow->centerPivot();
    glow->setTouchable(false);
    tween(glow, PULSE_TIME, "easeInOut")->to("alpha", 0)->repeat(0)->reverse()->owner(glow);
    return glow;
}

void BoosterPanel::update() {
    show(*_row, !_controls.isPanelApplyVisible());
    show(*_panel, _controls.isPanelApplyVisible());
    _apply->setVisible(_controls.isApplyVisible());
    _cancel->setVisible(_controls.isCancelVisible());
    for (const Entry& entry : boostersList)
        for (const char* prefix : {"", "back_"})
            _panel->find(concat(prefix, entry.name))->setVisible(entry.name == _controls.wantUseBoosterID());
    for (const auto& [id, button] : _buttons)
        button->setTouch(!_controls.isWaiting(id));
}

/// The row and the panel lie in one place: a double tap on cancel would buy a booster.
void BoosterPanel::show(Sprite& part, bool isShown) {
    if (isShown && !part.visible())
        GUIHelper::ignoreDoubleTap(part);
    part.setVisible(isShown);
}

void BoosterPanel::updateHints() {
    for (const auto& [id, button] : _buttons)
        button->updateHint();
}

/// One that has just been bought is not used: the player taps again.
void BoosterPanel::handlerClickBooster(const Booster& booster) {
    if (_controls.press(booster.id()) != BoosterControls::Press::NotOwned)
        return;
    const int price = booster.chargedPrice();
    BoosterButton& button = *_buttons[booster.id()];
    // A sale of the catalog ends without a notice. The tap that finds a higher price only shows it.
    if (price > button.shownPrice())
        return button.updateCount();
    if (player().canBuy(price))
        return buy(booster);
    // The shop closes while the boosters are still locked behind it, so only the purchase is tried again.
    const auto buyIfAffordable = [this, &booster, price] {
        if (player().canBuy(price) && booster.chargedPrice() <= price && !UserBoosters::hasBooster(booster.id()))
            buy(booster);
    };
    const Callback<> tryAgain(buyIfAffordable, this);
    DialogManager::showDialog(Dialogs::PopupBuyCoins({.needCoins = price, .closeCallback = tryAgain}));
}

void BoosterPanel::buy(const Booster& booster) {
    const auto onBuyBooster = [this] {
        GUIHelper::ignoreDoubleTap(*_row); // its second half would use what the first has bought
        _controls.updateBoosters();
    };
    _controls.lockBoosterItemByWaiting(booster.id());
    if (!Connection::buyBoosterForSeeds(booster, onBuyBooster, onBuyBooster, KeltoStat::PAY_FROM_GAME, this))
        onBuyBooster();
}

void BoosterPanel::setBoosterTutorial(int boosterId) {
    Sprite* item = getBoosterItem(boosterId);
    if (!item)
        return Log::w("[ScreenGame]", "Abort Set Tutorial Mode Booster Not Found", boosterId);
    _buttons[boosterId]->setTutorialMode();
    destroyBoosterGlow();
    _tutorialGlow = makeGlow(*std::ranges::find(boostersList, boosterId, &Entry::name));
    _tutorialGlow->setName("TutorialGlow");
    _tutorialGlow->setScale(TUTORIAL_GLOW_SCALE);
    _tutorialGlow->setPosition(item->bounds().center());
    _row->addAt(_tutorialGlow, _row->indexOf(item));
}

void BoosterPanel::clearBoosterTutorial(int boosterId) {
    destroyBoosterGlow();
    if (!getBoosterItem(boosterId))
        return Log::w("[ScreenGame]", "Abort Clear Tutorial Mode Booster Not Found", boosterId);
    _buttons[boosterId]->clearTutorialMode();
}

void BoosterPanel::destroyBoosterGlow() {
    discard(_tutorialGlow);
}

Sprite* BoosterPanel::getBoosterItem(int boosterId) const {
    const auto button = _buttons.find(boosterId);
    return button == _buttons.end() ? nullptr : button->second->getParent();
}

} // namespace game
