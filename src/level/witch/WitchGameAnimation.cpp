#include "level/witch/WitchGameAnimation.h"

#include "assets/TesselAssets.h"
#include "engine/text/TextField.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "level/witch/WitchGameVortexAnimation.h"
#include "match3/animations/AnimationConstants.h"
#include "widgets/HelpBubble.h"

namespace game {

namespace {

constexpr double FIGURE_SCALE = 1.3, BOB = 15;
constexpr double BUBBLE_SCALE = 0.5, BUBBLE_FONT_SCALE = 1.5;

} // namespace

WitchGameAnimation::WitchGameAnimation(State state, Booster* offer, std::function<void()> onAimed)
    : SequenseAnimation(TesselAtlas::ATLAS_WITCH, state == WITCH_STATE_IDLE ? "wave_fly_" : "broom_fly_"),
      _state(state), _offer(offer), _onAimed(std::move(onAimed)) {
    _fps = AnimationConstants::FPS_MAIN;
    _repeat = 0;
}

void WitchGameAnimation::addToStageHandler() {
    SequenseAnimation::addToStageHandler();
    _clip->setScale(FIGURE_SCALE);
    if (_state == WITCH_STATE_IDLE) {
        tween(_clip, DURATION_IDLE_MOVE)->to("y", _clip->y() + BOB)->repeat(0)->reverse()->owner(this);
    } else if (_offer) {
        addVortex();
        addBubble();
    }
}

void WitchGameAnimation::addVortex() {
    const auto vortex = make<WitchGameVortexAnimation>(*_offer, _onAimed);
    vortex->setPosition(_clip->x() + _clip->width() - 15, 140);
    add(vortex);
    vortex->play();
}

void WitchGameAnimation::addBubble() {
    const auto bubble =
        make<HelpBubble>(TesselAtlas::TUTORIAL_ATLAS_NAME_MOB, "ImageBuble", TesselAssets::instance().tutorialAssets());
    if (!bubble->isBuilt())
        return bubble->dispose();
    bubble->textF()->setFontSize(bubble->textF()->fontSize() * BUBBLE_FONT_SCALE);
    bubble->setText();
    bubble->setScale(BUBBLE_SCALE);
    bubble->setPosition(_clip->x() + bubble->width(), _clip->height() - bubble->height() - 40);
    bubble->setTouchable(false);
    add(bubble);
}

void WitchGameAnimation::onCompeteHandler() {
    if (_state != WITCH_STATE_IDLE)
        return;
    stop();
    after(
        WAVE_PAUSE_MS, [this] { play(); }, this);
}

void WitchGameAnimation::jumpAndStop(int frame) {
    if (_clip)
        _clip->leaveScheduler();
    SequenseAnimation::jumpAndStop(frame);
}

} // namespace game
