#include "standin/BoardInspection.h"

#include "match3/board/FruitField.h"
#include "match3/search/Suggest.h"

#include <cmath>

namespace game {

namespace {

constexpr double PLACE_TOLERANCE = 1;
constexpr double SIZE_TOLERANCE = 0.25; ///< a hint makes pieces pulse

/// Pieces fall past clouds, but nothing falls after a boss has placed one.
bool bossMayOpenWay(const LevelParams& level) {
    return std::any_of(level.bossAttackData.begin(), level.bossAttackData.end(),
                       [](int code) { return ElementKind::of(code).has(SEE_THROUGH); });
}

const char* flawOf(const Fruit& fruit) {
    if (fruit.disposed() || !fruit.onStage())
        return "is not in the picture";
    if (!fruit.visible() || (fruit.alpha() < 1 && !fruit.isSuperFruit()))
        return "is not fully seen";
    if ((fruit.position() - fruit.slot().corner()).length() > PLACE_TOLERANCE)
        return "is off its cell";
    if (std::abs(fruit.scale() * fruit.fruitScale() - 1) > SIZE_TOLERANCE)
        return "has the wrong size";
    if (fruit.isInClosedArea())
        return nullptr;
    if (fruit.gameField()->canVerticalFall(fruit.slot()) && !bossMayOpenWay(fruit.gameField()->level()))
        return "hangs in the air";
    return fruit.wantDie() ? "is dead but still there" : nullptr;
}

bool isLeftOver(const Fruit& fruit) {
    return !fruit.slot() && fruit.visible() && fruit.alpha() > 0 && fruit.width() > 0;
}

/// What a boss places in a given colour may complete a match, which then stands until the next move.
bool bossMayLeaveMatch(const LevelParams& level) {
    return std::any_of(level.bossAttackData.begin(), level.bossAttackData.end(),
                       [](int code) { return colorFromType(code) != COLOR_NONE; });
}

} // namespace

std::string findFlaw(const FruitField& field) {
    for (const Fruit* fruit : field.getAllFruits())
        if (const char* flaw = flawOf(*fruit))
            return fruit->toString() + " " + flaw;
    for (const DisplayObject* picture : field.fruitLayer()->children())
        if (const auto* fruit = dynamic_cast<const Fruit*>(picture); fruit && isLeftOver(*fruit))
            return fruit->toString() + " has left the board but not the picture";
    return Suggest::hasCombinations(field) && !bossMayLeaveMatch(field.level()) ? "a match is left standing" : "";
}

} // namespace game
