#pragma once

/// What the buttons over a map ask and do before they open a dialog. Without a map neither does anything.
namespace game::MapLock {

/// The map tutorial runs, or is about to.
bool byTutorial();
/// The main map and the HUD take no touch for two seconds.
void forAMoment();

} // namespace game::MapLock
