#include "match3/elements/doors/DoorButtonAnimation.h"

#include "assets/TesselAtlas.h"
#include "match3/animations/ColorWords.h"

namespace game {

namespace {

constexpr ColorWords BUTTON_WORDS = {"red", "beige", "yellow", "green", "blue", "purpple"};
constexpr const char* IDLE = "Button_idle";

} // namespace

DoorButtonAnimation::DoorButtonAnimation(int color)
    : ArmatureAnimation(TesselAtlas::ATLAS_MAGIC_BUTTONS_EXPLOSIONS_SPIRAL_FLY, TesselAtlas::ATLAS_MAGIC_BUTTONS,
                        pictureName(color) + "_all") {
    _state = IDLE;
    _wantRemove = false;
}

std::string DoorButtonAnimation::pictureName(int color) {
    return "button_" + colorWord(color, COLOR_GREEN, BUTTON_WORDS);
}

void DoorButtonAnimation::play() {
    playSomeState(_state, _state == IDLE ? 0 : 1);
}

void DoorButtonAnimation::playPress1(OnComplete onComplete) {
    playOnce("Button_press_1", std::move(onComplete));
}

void DoorButtonAnimation::playPress2(OnComplete onComplete) {
    playOnce("Button_press_2", std::move(onComplete));
}

void DoorButtonAnimation::playVanish(OnComplete onComplete) {
    _wantRemove = true;
    playOnce("button_vanish", std::move(onComplete));
}

void DoorButtonAnimation::playOnce(const char* movement, OnComplete onComplete) {
    _onComplete = std::move(onComplete);
    playSomeState(movement);
}

} // namespace game
