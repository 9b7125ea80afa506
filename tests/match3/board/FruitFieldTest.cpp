#include "kit/BoardTest.h"
#include "match3/board/FieldState.h"
#include "match3/board/fruit/FruitFactory.h"

using namespace game;
using Board = kit::BoardTest;

TEST_F(Board, ADrawingGoesInAndComesOut) {
    const char* drawing = R"(
        r+@spawn  w-+chain3  y|+maple2  gL+ice2    bT+fog      vS+tray  r2+dolls     g3+<^r+_b  #
        rTime     wStamp     yBomb      gFrog      bSpirit     amulet1  amulet2      air+@exit  .+platform
        hive      puzzle     =          gun        witch       basket   bee          comb       opener
        =         =          =          switcher   doll+chain1 water    fire+@chest  earth      #)";
    EXPECT_EQ(kit::boardText(build(drawing, R"({"bombsConfig": {"maxBomb": 1, "quantity": 9}})")), kit::tidy(drawing));
    EXPECT_EQ(kit::elementsText(build("cloud3 flower2 butterfly1 treasure2 yChest gCloud")),
              "cloud flower butterfly jewel chest Cloud\n");
}

TEST_F(Board, WhiteCellsLieAboveTheLowestCellOfEachColumn) {
    FruitField& field = build("# # #\n"
                              "# . #\n"
                              ". # #\n"
                              "# . #");
    const auto whiteSlots = [&] {
        std::vector<int> indices;
        for (const Cell* cell : field.getCellsByType(CELL_WHITE))
            indices.push_back(cell->slot().index());
        return indices;
    };
    EXPECT_EQ(whiteSlots(), (std::vector{0, 1, 9, 19}));
    EXPECT_EQ(field.getFieldStart(), (GridPoint{0, 1}));
    EXPECT_EQ(field.getFieldEnd(), (GridPoint{1, 3}));

    Cell* lowest = field.getCellAt(Slot(1, 3));
    field.delCell(lowest, true);
    field.addCell(lowest, Slot(2, 1));
    field.rebaseWhiteCells();
    EXPECT_EQ(whiteSlots(), (std::vector{0, 1, 2, 9}));
}

TEST_F(Board, NeighboursComeInOneOrderAndIncludeLargeElements) {
    const FruitField& field = build("r w      y #\n"
                                    "g .      b #\n"
                                    "v puzzle = #\n"
                                    "# =      = #");
    std::vector<int> types;
    for (const Fruit* fruit : field.getNearElements(Slot(1, 1)))
        types.push_back(fruit->fruitType());
    EXPECT_EQ(types, (std::vector{4, 5, 2, PUZZLE, 1, 6, 3, PUZZLE}));
    EXPECT_EQ(field.getNearCells(Slot(0, 0)).size(), 3u);
    EXPECT_EQ(field.localCoordsToXY({CELL_WIDTH, 0}), Slot(1, 0));
    EXPECT_FALSE(field.localCoordsToXY({-5, 10}));
    EXPECT_FALSE(field.localCoordsToXY(Slot(3, 0).center()));
}

TEST_F(Board, RefusalsLeaveTheSlotsAsTheyWere) {
    FruitField& field = build("r g . #");
    EXPECT_FALSE(field.addStampFruit(FruitFactory::create(4001), Slot(0, 0)));
    EXPECT_FALSE(field.addFruit(FruitFactory::create(1), Slot(3, 0)));
    EXPECT_FALSE(field.addFruit(nullptr, Slot(2, 0)));
    EXPECT_FALSE(field.forceMove(Slot(0, 0), Slot(1, 0)));
    EXPECT_FALSE(field.forceMove(Slot(0, 0), Slot(3, 0)));
    EXPECT_EQ(kit::boardText(field), "r g .\n");
    EXPECT_EQ(complaints("Can not add Fruit to Cell"), 2);
}

TEST_F(Board, ElementsKnowTheirSlotThroughEveryMove) {
    FruitField& field = build("r g .");
    Fruit* red = field.getFruitAt(Slot(0, 0));
    Fruit* green = field.getFruitAt(Slot(1, 0));
    const BoardGrid::Layout saved = field.forceCloneFruits();
    field.swapFruits(red, green, false);
    field.swap(Slot(1, 0), Slot(2, 0));
    EXPECT_EQ(red->slot(), Slot(2, 0));
    EXPECT_EQ(red->position(), Slot(2, 0).corner());
    EXPECT_EQ(green->position(), Slot(1, 0).corner());
    field.forceReplaceFruits(saved);
    EXPECT_EQ(green->slot(), Slot(1, 0));

    field.delFruit(red, true);
    EXPECT_FALSE(red->slot());
    EXPECT_TRUE(red->onStage());
    const Ref<Fruit> detached = red;
    leave();
    EXPECT_TRUE(detached->disposed());
    EXPECT_EQ(FruitField::current(), nullptr);
}

TEST_F(Board, SaysWhatMayCoverOrReplaceAnElement) {
    const std::pair<const char*, const char*> CASES[] = {{"r", "fmc"},        {"rSpirit", "fmc"}, {"r-", "-mc"},
                                                         {"rT", "--c"},       {"rBomb", "-m-"},   {"amulet2", "fmc"},
                                                         {"basket", "fm-"},   {"cloud1", "---"},  {"doll", "--c"},
                                                         {"r+chain1", "---"}, {".", "---"},       {"stone1", "---"}};
    for (const auto& [word, expected] : CASES) {
        const FruitField& field = build(word, R"({"bombsConfig": {}})");
        const Slot slot(0, 0);
        EXPECT_EQ((std::string{field.canAddFog(slot) ? 'f' : '-', field.canAddMaple(slot) ? 'm' : '-',
                               field.canChangeElement(field.getCellAt(slot)) ? 'c' : '-'}),
                  expected)
            << word;
    }
}

TEST_F(Board, OneInputStateAtATime) {
    struct Noting : FieldState {
        explicit Noting(std::string& notes) : notes(notes) {}
        void start(FruitField& field) override { FieldState::start(field), notes += "start "; }
        void destroy() override { notes += "end ", FieldState::destroy(); }
        std::string& notes;
    };
    std::string notes;
    FruitField& field = build("r");
    field.setState(make<Noting>(notes));
    const auto last = make<Noting>(notes);
    field.setState(last);
    leave();
    EXPECT_EQ(notes, "start end start end ");
    EXPECT_EQ(last->field(), nullptr);
}
