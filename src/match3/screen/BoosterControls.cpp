#include "match3/screen/BoosterControls.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/board/FieldState.h"
#include "match3/board/FruitField.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelPlayer.h"
#include "match3/host/LevelTutorial.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/play/PlayedLevel.h"
#include "match3/screen/LevelScreen.h"

namespace game {

namespace {

BoosterControls::Press refuse(const char* reason) {
    Log::i("[ScreenGame]::handlerClickBooster", reason);
    return BoosterControls::Press::Refused;
}

} // namespace

void BoosterControls::reset() {
    _waiting.clear();
    _applyVisible = _cancelVisible = false;
    forgetWanted();
}

BoosterControls::Press BoosterControls::press(int boosterId) {
    const FruitField* field = _screen.fruitGame()->field();
    const FieldState* state = field ? field->currentState() : nullptr;
    if (!state || _locked || isWaiting(boosterId))
        return refuse("Abort Boosters Locked");
    if (state->boosterActivated())
        return refuse("Abort Another Booster Active");
    if (levelHost().player->getCountById(boosterId) < 1 && !levelHost().tutorial->isFreeBooster(boosterId))
        return Press::NotOwned;

    SoundManager::playSound(MSound::SELECT_BOOSTER);
    const bool withdraws = _wanted == boosterId;
    // The game cancels the booster before, and with it what is wanted; so the new one is noted afterwards.
    GameScreenEvent::send(_screen.view(), GameScreenEvent::USE_BOOSTER, boosterId);
    if (!withdraws) {
        _wanted = boosterId;
        showPanelApply();
    }
    return Press::Taken;
}

void BoosterControls::onBoosterApplyHandler() {
    if (!_panelVisible || !_applyVisible)
        return;
    SoundManager::playSound(MSound::CLICK);
    set(_panelVisible, false);
    GameScreenEvent::send(_screen.view(), GameScreenEvent::APPLY_BOOSTER);
}

void BoosterControls::pressCancel() {
    if (_panelVisible && _cancelVisible)
        onBoosterCancelHandler();
}

void BoosterControls::onBoosterCancelHandler() {
    Log::add("[ScreenGame]::onBoosterCancelHandler");
    SoundManager::playSound(MSound::CLICK);
    GameScreenEvent::send(_screen.view(), GameScreenEvent::NOT_APPLY_BOOSTER);
    set(_panelVisible, false);
}

void BoosterControls::lockBoosterItemByWaiting(int boosterId) {
    _waiting.insert(boosterId);
    onChanged();
}

void BoosterControls::updateBoosters() {
    _waiting.clear();
    onChanged();
}

void BoosterControls::forgetWanted() {
    _wanted = NO_BOOSTER;
    set(_panelVisible, false);
}

void BoosterControls::showPanelApply(bool keepCancelHidden) {
    _applyVisible = false;
    _cancelVisible = _cancelVisible || !keepCancelHidden;
    set(_panelVisible, true);
}

void BoosterControls::showApplyButton() {
    tellTutorial();
    set(_applyVisible, true);
}

void BoosterControls::hideCancelButton() {
    tellTutorial();
    set(_cancelVisible, false);
}

void BoosterControls::set(bool& part, bool value) {
    part = value;
    onChanged();
}

void BoosterControls::tellTutorial() {
    if (levelHost().tutorial->onScreen())
        GameScreenEvent::send(_screen.view(), GameScreenEvent::USE_BOOSTER_TUTOR);
}

} // namespace game
