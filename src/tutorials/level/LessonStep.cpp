/*
 * Turns a level's tutorial description into steps and checks them against the live board. Reading
 * only copies codes and flags; the kind of a step is worked out from its booster and marks
 * whenever it is asked for. Whether a step can be played is judged separately, since the board may
 * have changed by the time its turn comes.
 */
#include "tutorials/level/LessonStep.h"

#include "match3/board/FruitField.h"
#include "match3/board/fruit/Fruit.h"
#include "match3/search/Suggest.h"
#include "rules/LevelRecords.h"

#include <algorithm>

namespace game {

namespace {

constexpr int PLACE_BELOW = 2;
constexpr int BAND = 1000;

constexpr std::pair<const char*, int> BOOSTERS[] = {{"fireball", BOOSTER_FIREBALL},
                                                    {"frostarrow", BOOSTER_FROZEN},
                                                    {"lightning", BOOSTER_LIGHTING},
                                                    {"tornado", BOOSTER_TORNADO}};

void readItems(LessonStep& step, const Value& items) {
    step.goals = items["goals"].truthy();
    step.limit = items["limit"].truthy();
    step.boss = items["boss"].truthy();
    // If several boosters are named, the last in table order wins: fireball together with tornado
    // gives the tornado.
    for (const auto& [key, id] : BOOSTERS)
        if (items[key].truthy())
            step.booster = id;
    for (const Value& code : items["pieces"].items())
        step.pieces.push_back(code.toInt());
}

/// With 2000 more for a silver band, 3000 for a gold one. Fog hides what is in it.
int codeAt(const FruitField& field, Slot slot) {
    const Cell* cell = field.getCellAt(slot);
    if (cell && cell->isDarkness())
        return FOG;
    const Fruit* piece = field.getFruitAt(slot);
    // Type 5 is 5 when plain, 2005 with a score bonus of 1 and 3005 with 2. A slot without a piece
    // gives 0.
    return !piece ? 0 : piece->fruitType() + (piece->scoreBonus() > 0 ? (piece->scoreBonus() + 1) * BAND : 0);
}

bool canSwap(const FruitField& field, Slot from, Slot to) {
    // The two cells must lie together before the board is asked anything else; each must then be
    // free to swap, and so must the pair.
    return isTogether(from, to) && field.canSwap(from) && field.canSwap(to) && !field.isCloseDoorsArea(from) &&
           !field.isCloseDoorsArea(to) && field.canSwapThroughDoor(from, to) &&
           Suggest::canSwapFruits(field, field.getFruitAt(from), field.getFruitAt(to));
}

bool canTarget(const FruitField& field, Slot slot, int booster) {
    const Cell* cell = field.getCellAt(slot);
    // A cell without a piece can still be a target; where there is a piece, it has to accept the
    // booster as well.
    return cell && cell->canInteractWithBooster(booster) && !field.isCloseDoorsArea(slot) &&
           (!cell->fruit() || cell->fruit()->canInteractWithBooster(booster));
}

} // namespace

std::vector<LessonStep> LessonStep::read(const TutorialData& data) {
    std::vector<LessonStep> steps;
    // The first grid without cells ends the list, even if later ones are filled. The grids and
    // texts count from 0 but the helper maps from "1", so grid 0 goes with key "1".
    for (int n = 0; n < TutorialData::STEPS && !data.suggestCords[n].isNone(); ++n) {
        const std::string number = std::to_string(n + 1);
        LessonStep& step = steps.emplace_back();
        for (const Slot slot : ALL_SLOTS)
            step.marks.set(slot, data.suggestCords[n][slot.y()][slot.x()].toInt());
        step.token = data.stepTexts[n].toText();
        step.showsMirel = data.helperCharacterHint;
        step.below = data.helperCat[number].toInt() == PLACE_BELOW;
        readItems(step, data.helperElementsGUI[number]);
    }
    return steps;
}

LessonStep::Kind LessonStep::kind() const {
    // The order decides: a booster step may also carry FIRST and TOUCH, and a swap has both. Only
    // a TOUCH without a FIRST is an aim.
    if (booster != BOOSTER_NONE)
        return Kind::Booster;
    return find(FIRST) ? Kind::Swap : find(TOUCH) ? Kind::Aim : Kind::Tell;
}

Slot LessonStep::find(Mark mark) const {
    const auto found = std::ranges::find_if(ALL_SLOTS, [&](Slot slot) { return marks[slot] == mark; });
    return found == ALL_SLOTS.end() ? Slot() : *found;
}

std::vector<Slot> LessonStep::findPieces(const FruitField& field) const {
    std::vector<Slot> places;
    for (const Slot slot : ALL_SLOTS)
        if (std::ranges::count(pieces, codeAt(field, slot)) > 0)
            places.push_back(slot);
    return places;
}

bool LessonStep::fits(const FruitField& field) const {
    // An empty list asks for nothing, but a step that names pieces needs at least one of them on
    // the board.
    if (!pieces.empty() && findPieces(field).empty())
        return false;
    // The tornado acts on two cells, so both marks must be valid targets; the others need only
    // FIRST.
    if (kind() == Kind::Booster)
        return canTarget(field, find(FIRST), booster) &&
               (booster != BOOSTER_TORNADO || canTarget(field, find(TOUCH), booster));
    // Aim and Tell ask nothing more of the board than their pieces.
    return kind() != Kind::Swap || canSwap(field, find(FIRST), find(TOUCH));
}

} // namespace game
