#include "level/screen/BoosterButton.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/text/LangManager.h"
#include "match3/turn/FruitGame.h"
#include "player/User.h"
#include "player/actions/ActionsBoosters.h"
#include "player/catalog/Booster.h"
#include "player/catalog/LocationList.h"
#include "player/model/UserBoosters.h"
#include "ui/controls/ButtonFace.h"
#include "ui/hint/HintContainer.h"
#include "ui/view/GUIHelper.h"

namespace game {

namespace {

constexpr double HINT_SIZE_HD = 35;

} // namespace

BoosterButton::BoosterButton(DisplayObject* container, ClickCallback callback, Booster* booster)
    : BaseButton(container, std::move(callback)), _booster(booster) {}

BoosterButton::~BoosterButton() = default;

void BoosterButton::initialize() {
    Sprite& container = *getParent();
    for (const char* badge : {"BoosterSaleBadge", "IconAdd", "Counter"})
        if (DisplayObject* node = container.find(badge))
            node->setVisible(false);
    if (!_booster)
        return Log::e("[BoosterButton]::initialize - no BOoster");

    _unlocked = player().mirel_level() >= _booster->need();
    addImage();
    _face = ButtonFace::gather(container);
    container.add(_hintContainer = make<HintContainer>());
    _hintContainer->add(_face);
    updateHint();
    updateCount();
    UserBoosters::inst().on(UserBoosters::CHANGE, this, &BoosterButton::updateCount);
    ActionsBoosters::dispatcher().on(ActionsBoosters::CHANGE, this, &BoosterButton::updateCount);
    if (_unlocked)
        listenForTouches(container.boundsIn(&container));
}

void BoosterButton::destroy() {
    UserBoosters::inst().off(UserBoosters::CHANGE, this, &BoosterButton::updateCount);
    ActionsBoosters::dispatcher().off(ActionsBoosters::CHANGE, this, &BoosterButton::updateCount);
    BaseButton::destroy();
}

void BoosterButton::addImage() {
    const char* state = _unlocked ? "" : "_inactive";
    const Ref<DisplayObject> image = TesselAssets::instance().getImage(_booster->image() + state);
    image->setName(_booster->name() + state);
    image->setScale(getParent()->boundsIn(getParent()).height / image->height());
    getParent()->addAt(image, 0);
}

void BoosterButton::updateHint() {
    if (!_face || _unlocked)
        return;
    _hintContainer->setHint(LangManager::get("buster_hint", _booster->need() - LocationList::LEVELS_OFFSET));
    if (DimensionManager::HD())
        _hintContainer->setHintSize(HINT_SIZE_HD);
}

void BoosterButton::updateCount() {
    if (!_face)
        return;
    const int count = UserBoosters::getCountById(_booster->id());
    const bool shown = _unlocked && !_tutorialMode;
    GUIHelper::toggleChildByPath(shown && count <= 0, "IconAdd", _face);
    _shownPrice = _booster->chargedPrice();
    GUIHelper::setText(std::to_string(_shownPrice), "IconAdd.txt", _face);
    GUIHelper::toggleChildByPath(shown && count > 0, "Counter", _face);
    GUIHelper::setText(std::to_string(std::max(count, 0)), "Counter.txt", _face);
}

void BoosterButton::setTutorialMode() {
    _tutorialMode = true;
    updateCount();
}

void BoosterButton::clearTutorialMode() {
    _tutorialMode = false;
    updateCount();
}

void BoosterButton::onTouchHandler(TouchEvent& event) {
    if (const FruitGame* game = FruitGame::instance(); game && !game->isWinnerBonus())
        BaseButton::onTouchHandler(event);
    else
        changeStates(UP_STATE);
}

void BoosterButton::changeStates(State state) {
    if (_face)
        _face->show(state);
}

} // namespace game
