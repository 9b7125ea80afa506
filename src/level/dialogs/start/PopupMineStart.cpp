#include "level/dialogs/start/PopupMineStart.h"

#include "widgets/level/GoalRow.h"
#include "widgets/level/LevelEntry.h"

namespace game {

PopupMineStart::PopupMineStart()
    : PopupLevelStart({.pack = DialogPacks::MINE, .node = oriented("PopupMineStart")}, {.returnsAfterInvite = false}) {}

void PopupMineStart::arrange(Sprite& body, const LevelParams& level) {
    GoalRow::showIn(sprite("ElementsLevelStart.ContainerIngridients"), body, level, iconOf);
}

// It is scaled to the screen, but stays at its upper edge.
void PopupMineStart::onResized() {
    PopupLevelStart::onResized();
    setY(0);
}

void PopupMineStart::startLevel(int level) {
    hideThen([level] { LevelEntry::enter(level, Value::object(), "[PopupMineStart]"); });
}

} // namespace game
