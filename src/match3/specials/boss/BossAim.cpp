/*
 * Picks the target of a boss strike by filtering a list of elements and drawing from the rest at
 * random. The constructor gathers the elements outside closed areas and the colours of the goals;
 * each choice works on its own copy of the list, and canStrike has the last word on every draw.
 * The elements are held as plain pointers taken once, so an aim must not be used after any of them
 * has been destroyed.
 */
#include "match3/specials/boss/BossAim.h"

#include "core/util/Utils.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/LateTasks.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/VictoryCondition.h"
#include "match3/screen/LevelScreen.h"
#include "match3/specials/supers/FruitSuper.h"

#include <algorithm>

namespace game {

namespace {

constexpr int SAFE_LIFE_STEPS = 3; ///< turns for which a special piece is left to the player

template <class List>
int randomIndex(const List& list) {
    // The list must not be empty: the range would then run from 0 to -1.
    return Utils::randRange(0, static_cast<int>(list.size()) - 1);
}

bool isAmulet(const Fruit& fruit) {
    return isOneOf(fruit.fruitType(), AMULET_1, AMULET_2, AMULET_3);
}

bool isOldSpecialPiece(const Fruit& fruit) {
    const auto* super = dynamic_cast<const FruitSuper*>(&fruit);
    const bool special = fruit.isBombFruit() || (super && !super->superActivated());
    // A piece with 3 life steps is still spared; one with 4 can be chosen.
    return special && fruit.lifeSteps() > SAFE_LIFE_STEPS && !fruit.cell()->isChained() &&
           !fruit.cell()->isCloseAllDoors();
}

bool isFreePieceOf(int color, const Fruit& fruit) {
    // An amulet qualifies whatever the drawn colour is.
    return ((fruit.rank() == RANK_NONE && fruit.color() == color) || isAmulet(fruit)) && !fruit.cell()->isCovered() &&
           !fruit.cell()->isCloseAllDoors();
}

} // namespace

BossAim::BossAim(PlayedLevel& game) : _game(game), _field(*game.field()), _candidates(_field.getAllFruits()) {
    std::erase_if(_candidates, [](const Fruit* fruit) { return fruit->isInClosedArea(); });
    initColors();
}

void BossAim::initColors() {
    for (const int type : _game.panel()->fruitTypeList())
        if (rankFromType(type) != RANK_OTHER && colorFromType(type) != COLOR_NONE)
            _colors.push_back(colorFromType(type));
    // Goals that name no colour leave the list empty; the level's own colours then stand in.
    if (_colors.empty())
        _colors = _field.level().getColors();
}

Fruit* BossAim::forAttack(int code) const {
    // A copy, because getRandom erases the elements it rejects.
    Fruits all = _candidates;
    return getRandom(all, code);
}

Fruit* BossAim::oldSpecialPiece() const {
    Fruits pieces = _candidates;
    std::erase_if(pieces, [](const Fruit* fruit) { return !isOldSpecialPiece(*fruit); });
    while (Fruit* piece = getRandom(pieces)) {
        // A piece of another colour is dropped and the draw repeated. Each round shortens the
        // list, so the loop ends.
        if (std::find(_colors.begin(), _colors.end(), piece->color()) != _colors.end())
            return piece;
        std::erase(pieces, piece);
    }
    return nullptr;
}

Fruit* BossAim::pieceOfStrikeColor() const {
    if (_colors.empty())
        return nullptr;
    // A colour that is listed twice is drawn twice as often: two times in three from {1, 1, 2}.
    const int color = _colors[randomIndex(_colors)];
    Fruits pieces = _candidates;
    std::erase_if(pieces, [color](const Fruit* fruit) { return !isFreePieceOf(color, *fruit); });
    // This covers an empty filter only. When pieces of the colour exist but none may be struck,
    // the result is null.
    if (pieces.empty())
        pieces = _candidates;
    return getRandom(pieces);
}

Fruit* BossAim::getRandom(Fruits& list, int attackCode) const {
    while (!list.empty()) {
        const auto drawn = list.begin() + randomIndex(list);
        if (canStrike(**drawn, attackCode))
            return *drawn;
        list.erase(drawn);
    }
    return nullptr;
}

bool BossAim::canStrike(const Fruit& fruit, int attackCode) const {
    if (fruit.cell()->isChained() || fruit.cell()->isDarkness() || _game.lateTasks()->isIn(&fruit))
        return false;
    if ((isTypeMaple(attackCode) && !_field.canAddMaple(fruit.slot())) ||
        (attackCode == FOG && !_field.canAddFog(fruit.slot())))
        return false;
    // Butterflies are struck only in levels whose victory condition includes them.
    if (fruit.rank() == BUTTERFLY)
        return _game.victoryCondition()->isCondition(BUTTERFLY);
    return isAmulet(fruit) || !isOneOf(fruit.rank(), RANK_OTHER, RANK_BOMB, RANK_FROG, FLOWERS);
}

} // namespace game
