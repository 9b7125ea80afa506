#pragma once

namespace game {

class Fruit;
class FruitField;

/// What the entries of a level's "bossAttack" do to the element that the spell has hit. A chain, leaves or fog cover
/// it; anything else takes its place. When the code makes nothing, the element stays.
namespace BossAttacks {

void addSpecElement(FruitField& field, Fruit& target, int code);

} // namespace BossAttacks

} // namespace game
