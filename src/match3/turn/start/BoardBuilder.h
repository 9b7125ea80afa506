#pragma once

namespace game {

class FruitField;

namespace BoardBuilder {

/// Puts on a board that has its cells all that the level's author placed, in this order: elements, chains, maple
/// leaves, doors, fog, ice, the closed areas, spawns. The other cells stay empty for the start fill.
void populate(FruitField& field);

} // namespace BoardBuilder
} // namespace game
