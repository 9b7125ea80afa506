#include "match3/screen/AimCursor.h"

#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/play/PlayedLevel.h"
#include "match3/screen/FieldCursor.h"
#include "match3/screen/LevelScreen.h"

namespace game {

namespace {

constexpr double GLIDE_TIME = 0.3;

} // namespace

AimCursor::AimCursor(LevelScreen& screen) : _screen(screen) {}

AimCursor::~AimCursor() = default;

void AimCursor::addCursor() {
    removeCursor();
    _screen.view().add(_cursor = make<FieldCursor>());
}

void AimCursor::removeCursor() {
    discard(_cursor);
}

void AimCursor::setCursorAlpha(double alpha) {
    if (_cursor)
        _cursor->setAlpha(alpha);
}

void AimCursor::changeCursor(Point point) {
    if (!_cursor)
        return;
    const FruitField& field = *_screen.fruitGame()->field();
    const Slot slot = field.localCoordsToXY(field.toLocal(point));
    const Point target = _screen.view().toLocal(slot ? field.toGlobal(slot.center()) : point);
    scheduler().removeTweens(_cursor);
    tween(_cursor, GLIDE_TIME, "easeOut")->to("x", target.x)->to("y", target.y)->owner(_cursor);
}

void AimCursor::setCursorPos(Slot slot) {
    if (!_cursor || !slot)
        return;
    scheduler().removeTweens(_cursor);
    _cursor->setPosition(_screen.view().toLocal(_screen.fruitGame()->field()->toGlobal(slot.center())));
}

} // namespace game
