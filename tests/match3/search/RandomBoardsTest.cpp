/*
 * Builds random boards and plays a turn on each, checking the search code against the board
 * itself. For one board, play() fills the field, checks the first fall and a swap, then knocks
 * holes in it and checks the next fall and the piece counts. The helpers share that one field and
 * change it in place, so their order matters. At the end weak pointers must show that the level,
 * the field and its fruits were freed.
 */
#include "core/util/Utils.h"
#include "kit/BoardTest.h"
#include "kit/RandomLevel.h"
#include "match3/board/FlyingCell.h"
#include "match3/board/covers/CellDoorEffect.h"
#include "match3/search/FallSuggest.h"
#include "match3/search/FieldMath.h"
#include "match3/search/FillSuggest.h"
#include "match3/search/Suggest.h"

using namespace game;

namespace {

constexpr int SHARDS = 20, BOARDS_PER_SHARD = 500;

bool chance(double share) {
    return eng::random() < share;
}

/// Plays the plan on the layout before it: each move is possible, and together they give the board.
void expectLeadsToBoard(const FallPlan& plan, BoardGrid::Layout layout, const FruitField& field) {
    // The layout is a copy on which the moves are replayed one by one, so a slot emptied by one
    // move may be filled by a later one of the same step. An empty plan passes if the layout
    // already equals the board.
    for (const std::vector<FruitFallStep>& step : plan) {
        ASSERT_TRUE(!step.empty() || plan.size() == 1);
        SlotMap<bool> arrived;
        for (const FruitFallStep& move : step) {
            const Slot from(move.from), to(move.to);
            ASSERT_TRUE(!layout[to] && move.to.y > move.from.y && !move.fruit->disposed());
            ASSERT_FALSE(field.isNoneCell(to) || field.isWhiteCell(to) || field.getCellAt(to)->isStorage() ||
                         field.isCloseDoorsArea(to));
            if (!move.created) {
                // A fruit falls at most once in a step, as a slot reached in this step cannot be
                // left before the next. A created fruit has no starting slot to check or clear.
                ASSERT_TRUE(layout[from] == move.fruit && !arrived[from] && field.getCellAt(from)->canFall());
                layout.set(from, nullptr);
            }
            layout.set(to, move.fruit);
            arrived.set(to, true);
        }
    }
    ASSERT_TRUE(layout == field.forceCloneFruits());
}

/// The quick test of a swap agrees with making it.
void expectSwapJudgedRightly(FruitField& field, Slot a, Slot b) {
    if (!field.canSwap(a) || !field.canSwap(b) || field.isWhiteCell(a) || field.isWhiteCell(b))
        return;
    // Judged on the untouched board; then the swap is really made, and a pair or an open
    // combination must be there just when the judgement was yes. The second swap puts the board
    // back for what follows.
    const bool judged = Suggest::canSwapFruits(field, field.getFruitAt(a), field.getFruitAt(b));
    field.swap(a, b, false);
    const bool pair = field.getFruitAt(a)->canActivatePairWith(*field.getFruitAt(b));
    ASSERT_EQ(judged, pair || !FieldMath::getOpenCombinations(field).empty());
    field.swap(a, b, false);
}

void movePlatforms(FruitField& field) {
    for (Cell* cell : field.getCellsByType(CELL_FLYING)) {
        const std::vector<Slot>& path = static_cast<FlyingCell*>(cell)->path();
        if (path.empty() || !field.isEmptyCell(path[0]) || !(field.isNoneCell(path[0]) || field.isWhiteCell(path[0])))
            continue;
        Fruit* rider = cell->fruit();
        field.delFruit(rider, true);
        field.addCell(cell, path[0]);
        if (rider)
            field.addFruit(rider, path[0]);
    }
    field.rebaseWhiteCells();
    if (field.hasDoors())
        field.initCloseArea();
}

/// Whatever was drawn and dropped on the way, the level counts just those that stand on the board.
void expectCountsMatchBoard(FruitField& field) {
    Generator& generator = field.generator();
    for (Counted what : {Counted::Butterfly, Counted::Spirit, Counted::Voodoo}) {
        const int standing = field.countFruits([what](Fruit& fruit) { return fruit.kind().counted == what; });
        ASSERT_EQ(generator.count(what).onBoard, standing);
        ASSERT_EQ(generator.count(what).made, standing);
    }
}

void play(FruitField& field) {
    FillSuggest fill(field);
    fill.fill();
    if (fill.needPreFall()) {
        const FallPlan plan = fill.calcPreFall();
        // Fruits that are not visible are left out, so the plan must bring them in as created
        // moves for the layouts to agree.
        BoardGrid::Layout before; // as the pictures show it
        for (Fruit* fruit : field.getAllFruits())
            if (fruit->visible())
                before.set(field.localCoordsToXY(fruit->center()), fruit);
        expectLeadsToBoard(plan, before, field);
    }
    const Slot tried = Slot::fromIndex(Utils::randRange(0, 30));
    expectSwapJudgedRightly(field, tried, tried + (chance(0.5) ? NEAR_RIGHT : NEAR_BOTTOM));
    ASSERT_EQ(Suggest::searchPotentialComboFruits(field).empty(), Suggest::allMoves(field).empty());

    for (Fruit* fruit : field.getAllFruits())
        if (chance(0.25))
            field.delFruit(fruit);
    field.setDoorsState({.color = COLOR_RED, .open = chance(0.5), .topBottom = chance(0.5)});
    movePlatforms(field);
    // Copied before calc(), which leaves the field as it stands after the fall.
    const BoardGrid::Layout before = field.forceCloneFruits();
    expectLeadsToBoard(FallSuggest::calc(field), before, field);
    expectCountsMatchBoard(field);
}

class RandomBoards : public kit::BoardTest, public testing::WithParamInterface<int> {
protected:
    RandomBoards() {
        Log::setWarnLog({});
        Log::setErrorLog({});
    }
};

} // namespace

TEST_P(RandomBoards, BuildFillAndFall) {
    seedRandom(GetParam() + 1);
    // A failed ASSERT in a helper leaves only that helper, so the loop asks HasFailure() and stops
    // after the first board that fails.
    for (int board = 0; board < BOARDS_PER_SHARD && !HasFailure(); ++board) {
        const kit::RandomLevel level;
        SCOPED_TRACE(concat("board ", board, "\n", level.drawing, level.extra));
        const Weak<FruitField> field = &build(level.drawing, level.extra);
        play(*field);
        // Gathered while the level is alive; after leave() and a step each weak pointer must read
        // null.
        std::vector<Weak<Object>> parts = {field, &field->level()};
        for (Fruit* fruit : field->getAllFruits())
            parts.push_back(fruit);
        leave();
        step(0);
        EXPECT_TRUE(std::none_of(parts.begin(), parts.end(), [](Object* part) { return part; })) << "leaked";
    }
}

// Shards 0 to 19 seed with 1 to 20, which makes up to 10000 boards.
INSTANTIATE_TEST_SUITE_P(Shard, RandomBoards, testing::Range(0, SHARDS));
