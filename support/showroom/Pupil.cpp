#include "showroom/Pupil.h"

#include "engine/display/Stage.h"
#include "engine/input/Input.h"
#include "engine/time/Run.h"
#include "match3/board/FruitField.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelTutorial.h"
#include "match3/screen/LevelScreen.h"
#include "match3/turn/FruitGame.h"

#include <cmath>

namespace game::Pupil {

namespace {

constexpr int WATCHED_FRAMES = 120;

Sprite* overlay() {
    DisplayObject* found =
        FruitGame::instance() ? FruitGame::instance()->panel()->view().find("TutorialOverlay") : nullptr;
    return found && found->touchable() ? found->asSprite() : nullptr;
}

void stroke(Point from, Point to) {
    input().down(Input::FINGER, from.x, from.y);
    stepFrames(1);
    input().move(Input::FINGER, to.x, to.y);
    stepFrames(1);
    input().up(Input::FINGER);
    stepFrames(2);
}

} // namespace

bool awaitStep() {
    stepUntil([] { return overlay() || !levelHost().tutorial->hasInstance(); }, 60'000);
    return overlay();
}

bool act() {
    if (!awaitStep())
        return false;
    const DisplayObject& hand = *overlay()->find("TutorialHand");
    const Point from = hand.toGlobal({});
    Point to = from;
    const auto distance = [from](Point point) { return std::hypot(point.x - from.x, point.y - from.y); };
    for (int frame = 0; frame < WATCHED_FRAMES; ++frame) {
        stepFrames(1);
        to = std::max(to, hand.toGlobal({}), [&](Point one, Point other) { return distance(one) < distance(other); });
    }

    if (hand.visible()) {
        stroke(from, to);
    } else {
        const FruitField& field = *FruitGame::instance()->field();
        const std::vector<Fruit*> pieces = field.getAllFruits();
        const Point piece = field.toGlobal(pieces[pieces.size() / 2]->slot().center());
        stroke(piece, piece);
    }
    return true;
}

} // namespace game::Pupil
