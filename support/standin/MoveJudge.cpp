#include "standin/MoveJudge.h"

#include "core/util/Printable.h"
#include "match3/board/FruitField.h"
#include "match3/board/covers/CellIceEffect.h"
#include "match3/elements/balls/Ball.h"
#include "match3/elements/bombs/Bomb.h"
#include "match3/elements/clouds/ColoredCloud.h"
#include "match3/elements/guns/Gun.h"
#include "match3/elements/puzzle/Puzzle.h"
#include "match3/play/VictoryCondition.h"
#include "match3/search/FieldMath.h"
#include "match3/turn/FruitGame.h"
#include "rules/LevelParams.h"

#include <algorithm>

namespace game {

namespace {

constexpr double ANY_PIECE = 0.1;
constexpr double PER_ROW_DOWN = 0.01; ///< a low match stirs up more of the board
constexpr double OBSTACLE = 0.7;
constexpr double WANTED_OBSTACLE = 2.5;
constexpr double PETAL = 5; ///< the chance has turned away by the next move
constexpr double SPECIAL_PIECE = 3;
constexpr double SUPER_PIECE = 8;
constexpr double SUPER_PAIR = 40;
constexpr double WANTED_SHAPE = 10;
constexpr double THREAT = 4;     ///< a frog that is about to get away
constexpr double LAST_TICK = 48; ///< a bomb at 1; at 2 it is worth half of that, and so on
constexpr int URGENT_TICKS = 3;
constexpr double UNDER_COLLECTABLE = 1.5;
constexpr double ROLL = 5;          ///< for each cell that a ball gets on
constexpr double WITCH_GUN = 8;     ///< shot down
constexpr double HALF_LOADED = 0.6; ///< of its share of a shot: by then the gun may point elsewhere

/// The goal that an element counts for, its colour aside.
int familyOf(int type) {
    const int rank = rankFromType(type);
    if (rank == RANK_STAMP)
        return STAMP;
    if (isOneOf(type, AMULET_1, AMULET_2))
        return AMULET;
    if (type >= JEWEL_1_1 && type <= JEWEL_2_2)
        return JEWEL;
    if (type == GUN)
        return FIREBALL;
    return rank >= RANK_BOMB && rank != RANK_OTHER ? rank : type;
}

/// Whether a match of that colour next to it does anything to it. Petals and guns are judged by the pieces that feed
/// them, balls by their road.
bool heedsColor(const Fruit& fruit, int color) {
    if (const auto* cloud = dynamic_cast<const ColoredCloud*>(&fruit))
        return cloud->cloudColor() == color;
    return !isOneOf(fruit.fruitType(), PUZZLE, GUN, BALL, BEE_HIVE, GUN_WITCH) &&
           (!isColor(fruit.color()) || fruit.color() == color);
}

bool feedsPetal(const FruitField& field, const Fruit& piece) {
    return std::any_of(NEAR_ORTHOGONAL.begin(), NEAR_ORTHOGONAL.end(), [&](Direction way) {
        const auto* puzzle = dynamic_cast<const Puzzle*>(field.getOccupant(piece.slot() + way));
        return puzzle && puzzle->waitsFor(piece.color(), piece.slot());
    });
}

bool holds(const std::vector<Slot>& slots, Slot slot) {
    return std::find(slots.begin(), slots.end(), slot) != slots.end();
}

} // namespace

MoveJudge::MoveJudge(const FruitGame& game) : _field(*game.field()), _goals(*game.victoryCondition()) {
    for (const VictoryParam& goal : game.levelParams()->victory)
        if (_goals.countID(idOf(goal)) < _goals.needID(idOf(goal)))
            _openGoals.push_back(&goal);
    for (const Fruit* fruit : _field.getAllFruits()) {
        if (fruit->fruitType() == BALL && wants(BALL))
            _roads.push_back(static_cast<const Ball*>(fruit)->roadAhead());
        else if (fruit->fruitType() == GUN)
            _guns.push_back(static_cast<const Gun*>(fruit));
        else if (fruit->isBomb() && static_cast<const Bomb*>(fruit)->lives() <= URGENT_TICKS)
            _urgentBombs.push_back(fruit);
    }
}

int MoveJudge::idOf(const VictoryParam& goal) {
    return goal.conditionId == VICTORY_CONDITION_COMBINATION ? goal.combination.color : goal.fruitId;
}

std::string MoveJudge::openGoals() const {
    std::string text;
    for (const VictoryParam* goal : _openGoals)
        text += concat(text.empty() ? "" : ", ", idOf(*goal), ": ", _goals.countID(idOf(*goal)), " of ",
                       _goals.needID(idOf(*goal)));
    return text;
}

bool MoveJudge::wants(int type) const {
    return std::any_of(_openGoals.begin(), _openGoals.end(), [type](const VictoryParam* goal) {
        const int color = colorFromType(goal->fruitId);
        return goal->conditionId != VICTORY_CONDITION_COMBINATION &&
               (color != COLOR_NONE ? color == colorFromType(type) : goal->fruitId == familyOf(type));
    });
}

double MoveJudge::worthOfSwap(Slot first, Slot second) const {
    if (_field.getFruitAt(first)->canActivatePairWith(*_field.getFruitAt(second)))
        return SUPER_PAIR;
    double worth = 0;
    _field.swap(first, second, false);
    for (const Combination& match : FieldMath::getOpenCombinations(_field))
        worth += worthOfMatch(match);
    _field.swap(first, second, false);
    return worth;
}

bool MoveJudge::defuses(Slot first, Slot second) const {
    if (_urgentBombs.empty())
        return false;
    bool taken = false;
    _field.swap(first, second, false);
    for (const Combination& match : FieldMath::getOpenCombinations(_field))
        for (const Fruit* bomb : _urgentBombs)
            taken |= holds(match.cellsCoordinates, bomb->slot());
    _field.swap(first, second, false);
    return taken;
}

double MoveJudge::worthOfMatch(const Combination& match) const {
    double worth = worthOfShape(match) + worthOfRolls(match.cellsCoordinates);
    for (const Slot slot : match.cellsCoordinates)
        worth += worthOfCell(slot);
    for (const Gun* gun : _guns)
        worth += worthOfCharge(*gun, match);
    for (const Slot slot : match.adjacentCellsCoordinates())
        worth += worthOfNeighbor(slot, match.color);
    return worth;
}

double MoveJudge::worthOfShape(const Combination& match) const {
    const bool wanted = std::any_of(_openGoals.begin(), _openGoals.end(), [&](const VictoryParam* goal) {
        return goal->conditionId == VICTORY_CONDITION_COMBINATION && goal->combination.type == match.type &&
               isOneOf(goal->combination.color, COLOR_NONE, match.color);
    });
    const double earned = match.type == Shape::Line5 ? SUPER_PIECE : match.type != Shape::Line3 ? SPECIAL_PIECE : 0;
    return earned + (wanted ? WANTED_SHAPE : 0);
}

double MoveJudge::worthOfHit(Slot slot) const {
    const auto* gun = dynamic_cast<const Gun*>(_field.getFruitAt(slot));
    return gun ? worthOfShot(*gun) : worthOfCell(slot) + worthOfRolls({slot});
}

double MoveJudge::worthOfCell(Slot slot) const {
    const Cell* cell = _field.getCellAt(slot);
    if (!cell)
        return 0;
    double worth = ANY_PIECE + PER_ROW_DOWN * slot.y();
    if (cell->isCovered())
        worth += wants(cell->isDarkness() ? FOG : cell->isMaple() ? MAPLE : GRID) ? WANTED_OBSTACLE : OBSTACLE;
    if (cell->iceEffect() && cell->iceEffect()->hitsLeft() > 0)
        worth += WANTED_OBSTACLE;
    if (const Fruit* piece = cell->fruit(); piece && piece->fruitType() != BALL)
        worth += worthOfPiece(*piece);
    for (Slot above = slot + NEAR_TOP; above; above = above + NEAR_TOP)
        if (const Fruit* fruit = _field.getFruitAt(above); fruit && isRune(fruit->fruitType()))
            worth += UNDER_COLLECTABLE;
    return worth;
}

double MoveJudge::worthOfPiece(const Fruit& piece) const {
    const bool plain = isOneOf(piece.rank(), RANK_NONE, RANK_TIME) || piece.hasActivation();
    double worth = !wants(piece.fruitType()) ? 0 : plain ? 1 + piece.scoreBonus() : WANTED_OBSTACLE;
    if (piece.hasActivation())
        worth += piece.isSuperFruit() ? SUPER_PIECE : SPECIAL_PIECE;
    if (feedsPetal(_field, piece))
        worth += PETAL;
    if (piece.timeBonus() > 0)
        worth += 1;
    if (piece.isBomb())
        worth += LAST_TICK / std::max(1, static_cast<const Bomb&>(piece).lives());
    if (piece.isFrog())
        worth += THREAT * (FIELD_MAX_SIZE - piece.slot().y()) / (FIELD_MAX_SIZE / 2.0);
    return worth;
}

/// A ball rolls only as far as its road is cleared without a gap.
double MoveJudge::worthOfRolls(const Slots& cleared) const {
    double worth = 0;
    for (const Slots& road : _roads)
        for (auto step = road.begin(); step != road.end() && holds(cleared, *step); ++step)
            worth += ROLL;
    return worth;
}

double MoveJudge::worthOfCharge(const Gun& gun, const Combination& match) const {
    if (match.color != gun.color())
        return 0;
    const auto isBeside = [&](Slot slot) { return isTogether(slot, gun.slot()); };
    const auto charge = static_cast<double>(std::ranges::count_if(match.cellsCoordinates, isBeside));
    if (charge == 0)
        return 0;
    return worthOfShot(gun) * (charge >= gun.currentCounter() ? 1 : HALF_LOADED * charge / gun.currentCounter());
}

double MoveJudge::worthOfShot(const Gun& gun) const {
    const bool livesOnBees = wants(BEE) || wants(HONEYCOMB);
    double worth = wants(GUN) ? 2 * WANTED_OBSTACLE : 0;
    for (const Slot slot : Gun::getExplode(gun.slot(), gun.aim())) {
        worth += worthOfCell(slot);
        const Fruit* target = _field.getOccupant(slot);
        const int type = target ? target->fruitType() : FRUIT_NONE;
        if (type == BEE_HIVE)
            worth += livesOnBees ? -WANTED_OBSTACLE : WANTED_OBSTACLE;
        else if (type == GUN_WITCH)
            worth += WITCH_GUN;
        else if (isOneOf(type, DOOR_BUTTON_1, DOOR_BUTTON_2))
            worth += 2 * WANTED_OBSTACLE;
    }
    return worth;
}

double MoveJudge::worthOfNeighbor(Slot slot, int color) const {
    const Cell* cell = _field.getCellAt(slot);
    if (!cell || _field.isCloseDoorsArea(slot))
        return 0;
    if (!cell->canMatch() && !cell->isWhiteCell())
        return wants(cell->isDarkness() ? FOG : cell->isMaple() ? MAPLE : GRID) ? WANTED_OBSTACLE : OBSTACLE;

    const Fruit* fruit = _field.getOccupant(slot);
    if (!fruit || fruit->canMatch() || isRune(fruit->fruitType()))
        return 0;
    if (!heedsColor(*fruit, color))
        return 0;
    const bool opensDoors = isOneOf(fruit->fruitType(), DOOR_BUTTON_1, DOOR_BUTTON_2);
    return wants(fruit->fruitType()) || opensDoors ? WANTED_OBSTACLE : OBSTACLE;
}

} // namespace game
