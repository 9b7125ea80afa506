#pragma once

namespace game {

/// A desktop has no store, no advertiser and no social network, and a script cannot serve a player. This puts services
/// in their place that behave as real ones do, ask the player, and say that they are only for practice. Before the game
/// uses any service.
void installPracticeServices();

} // namespace game
