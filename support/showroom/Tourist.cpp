#include "showroom/Tourist.h"

#include "core/text/LangManager.h"
#include "engine/input/Input.h"
#include "engine/time/Run.h"
#include "showroom/Inspection.h"
#include "state/TutorialState.h"
#include "tutorials/overlay/TutorialOverlay.h"
#include "ui/root/Root3d.h"

namespace game::Tourist {
namespace {

Sprite* overlay() {
    DisplayObject* tour = Root3d::instance().gameContainer().find("MapTour");
    DisplayObject* found = tour ? tour->asSprite()->find("TutorialOverlay") : nullptr;
    return found && found->touchable() ? found->asSprite() : nullptr;
}

} // namespace

std::string awaitSentence() {
    const auto speaksOrHasEnded = [] { return overlay() || !tutorialState().needMapTutorial; };
    // What she said last stays for as long as a tap takes to act.
    for (int look = 0; look < 2; ++look) {
        stepUntil(speaksOrHasEnded, 60'000);
        step(TutorialOverlay::READING_TIME_MS);
    }
    const std::vector<std::string> texts = overlay() ? Inspection::textsOf(*overlay()) : std::vector<std::string>();
    return texts.empty() ? "" : texts.back();
}

void act() {
    const DisplayObject& hand = *overlay()->find("TutorialHand");
    const Point place = hand.visible() ? hand.toGlobal({}) : Point{100, 100};
    input().down(Input::FINGER, place.x, place.y);
    stepFrames(1);
    input().up(Input::FINGER);
    stepFrames(2);
}

bool followTo(std::string_view token) {
    constexpr int MOST_STEPS = 20;
    for (int steps = 0; steps < MOST_STEPS; ++steps) {
        const std::string sentence = awaitSentence();
        if (sentence.empty() || sentence == LangManager::get(token))
            return !sentence.empty();
        act();
    }
    return false;
}

} // namespace game::Tourist
