#include "standin/Finger.h"

#include "engine/input/Input.h"
#include "match3/board/FruitField.h"

namespace game::Finger {

namespace {

Point onStage(Slot slot) {
    return FruitField::current()->toGlobal(slot.center());
}

} // namespace

void tap(Slot slot) {
    input().tap(onStage(slot).x, onStage(slot).y);
}

void drag(Slot from, Slot to) {
    input().down(Input::FINGER, onStage(from).x, onStage(from).y);
    input().move(Input::FINGER, onStage(to).x, onStage(to).y);
    input().up(Input::FINGER);
}

} // namespace game::Finger
