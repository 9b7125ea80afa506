/*
 * Builds boards from short text and checks what single cells do: how covers absorb hits, what a
 * cell allows, what it highlights, when a cloud blocks, and how platforms travel. Many cases
 * compare the board's text before and after a call, so each cover left over shows up in the
 * result.
 */
#include "kit/BoardTest.h"
#include "match3/board/FlyingCell.h"

using namespace game;
using Cells = kit::BoardTest;

TEST_F(Cells, OneEffectTakesAHitAndOnlyABreakingChainPassesItOn) {
    // Each row gives the board, the booster, the board after one hit, and whether burnAtCell()
    // lets the hit through to the element. With chain, maple and fog together, a fireball takes
    // just the fog and stops there. A chain of 1 breaks and passes the hit on, while a chain of 2
    // drops to 1 and holds it back, unless the frozen booster breaks it whole.
    const struct {
        const char* before;
        int booster;
        const char* after;
        bool reachesElement;
    } CASES[] = {{"r", NO_BOOSTER, "r", true},
                 {"r+chain1+maple1+fog", BOOSTER_FIREBALL, "r+chain1+maple1", false},
                 {"r+chain1+maple1", NO_BOOSTER, "r+chain1", false},
                 {"r+maple3", BOOSTER_FIREBALL, "r+maple2", false},
                 {"r+chain2", NO_BOOSTER, "r+chain1", false},
                 {"r+chain1", NO_BOOSTER, "r", true},
                 {"r+chain2", BOOSTER_FROZEN, "r", true},
                 {"r+chain3", BOOSTER_FIREBALL, "r+chain2", false}};
    for (const auto& c : CASES) {
        FruitField& field = build(c.before);
        // Read before the hit, because the hit removes the fog that fogCleared is compared with.
        const bool wasDark = field.getCellAt(Slot(0, 0))->isDarkness();
        EXPECT_EQ(field.getCellAt(Slot(0, 0))->burnAtCell({.boosterId = c.booster}), c.reachesElement) << c.before;
        EXPECT_EQ(kit::boardText(field), kit::tidy(c.after)) << c.before;
        EXPECT_EQ(field.fogCleared, wasDark);
    }
}

TEST_F(Cells, NeighbourHitsAndIceHits) {
    FruitField& near = build("r+chain3 r+chain2 r+chain3+fog r+maple2");
    for (Cell* cell : near.getAllCells())
        cell->burnNear();
    // A hit from the side loosens a chain of 3 and a maple by one step, but not a chain of 2, nor
    // anything under fog.
    EXPECT_EQ(kit::boardText(near), "r+chain2 r+chain2 r+chain3 r+maple1\n");

    FruitField& ice = build("r+ice2 r+chain1+ice2 r+maple1+ice2 stone1+ice2 .+ice2");
    for (Cell* cell : ice.getAllCells())
        cell->burnIceAtCell();
    // Ice melts only under the uncovered piece. A chain, a maple or a stone shields it, the stone
    // turning into a jewel instead, and an empty cell keeps its ice.
    EXPECT_EQ(kit::boardText(ice), "r+ice1 r+chain1+ice2 r+maple1+ice2 jewel+ice2 .+ice2\n");
}

TEST_F(Cells, SayWhatMayHappenOnThem) {
    // fall, swap, match, then fireball, tornado, arrow, lightning
    const std::pair<const char*, const char*> CASES[] = {
        {"r", "fsmFTAL"},        {".", "fsm----"},         {"r+chain2", "--mF-AL"}, {".+chain2", "--mF-A-"},
        {"r+chain3", "---F-AL"}, {"r+fog", "---F-A-"},     {".+maple1", "---F-AL"}, {"r+tray", "-smFTAL"},
        {"#+chain1", "f------"}, {"r+platform", "fsmFTAL"}};
    for (const auto& [word, expected] : CASES) {
        const Cell& cell = *build(concat(word, "\n.")).getCellAt(Slot(0, 0));
        std::string answers = {cell.canFall() ? 'f' : '-', cell.canSwap() ? 's' : '-', cell.canMatch() ? 'm' : '-'};
        // Booster codes must be consecutive here, as the difference from the first one picks the
        // letter. A fogged piece, for example, reads "---F-A-": no fall, swap or match, and just
        // the fireball and the arrow work.
        for (int booster = BOOSTER_FIREBALL; booster <= BOOSTER_LIGHTING; ++booster)
            answers += cell.canInteractWithBooster(booster) ? "FTAL"[booster - BOOSTER_FIREBALL] : '-';
        EXPECT_EQ(answers, expected) << word;
    }
}

TEST_F(Cells, AHighlightIsThatOfTheLargeElementAboveOrOfAPlatform) {
    FruitField& field = build("hive r+platform g\n= .");
    const auto highlighted = [&field](Slot slot) {
        Cell& cell = *field.getCellAt(slot);
        cell.doHighlight();
        std::string glowing;
        // Lists which of the three objects carries a filter. A slot without an element gives null,
        // hence the test before filter().
        for (const auto& [name, object] : {std::pair<const char*, DisplayObject*>{"cell", &cell},
                                           {"hive", field.getFruitAt(Slot(0, 0))},
                                           {"piece", field.getFruitAt(slot)}})
            glowing += object && object->filter() ? name : "";
        cell.unHighlight();
        EXPECT_FALSE(cell.filter() || field.getFruitAt(Slot(0, 0))->filter());
        return glowing;
    };
    EXPECT_EQ(highlighted({0, 1}), "hive");
    EXPECT_EQ(highlighted({1, 0}), "cell");
    EXPECT_EQ(highlighted({2, 0}), "");
}

TEST_F(Cells, ACloudBlocksOnlyWhenWhatLiesUnderItDoes) {
    const FruitField& field = build("cloud1 cloud1 cloud1 rCloud\n"
                                    "cloud1 r      #      .+fog\n"
                                    ".      .      #      .");
    EXPECT_FALSE(field.isBlockedCell(Slot(0, 0)));
    for (int x : {1, 2, 3})
        EXPECT_TRUE(field.isBlockedCell(Slot(x, 0))) << x;
}

TEST_F(Cells, APlatformsPathIsAClosedLoop) {
    // The path leaves out the starting slot at the front and ends with it. From slot 0, the path
    // 1, 2, 3 goes back the way it came as 2, 1, 0, while circleMove returns straight to 0. An
    // empty path stays empty.
    const std::pair<const char*, std::vector<int>> CASES[] = {
        {R"("path": [1, 2, 3])", {1, 2, 3, 2, 1, 0}},
        {R"("path": [{"x": 1, "y": 0}])", {1, 0}},
        {R"("path": [1, 10, 9], "circleMove": true)", {1, 10, 9, 0}},
        {R"("path": [])", {}}};
    for (const auto& [settings, expected] : CASES) {
        FruitField& field = build(".+platform", concat(R"({"groundConfig": [{"x": 0, "y": 0, )", settings, "}]}"));
        std::vector<int> path;
        for (Slot slot : static_cast<FlyingCell*>(field.getCellAt(Slot(0, 0)))->path())
            path.push_back(slot.index());
        EXPECT_EQ(path, expected) << settings;
    }
}

TEST_F(Cells, APlatformCarriesItsEffectsAndRemembersItsStart) {
    FruitField& field = build("# .+platform+ice1+fog .+platform .", R"({"groundConfig": [
        {"x": 1, "y": 0, "path": [0], "slaves": [2, 2, 3], "endPoint": 1, "circleMove": true}]})");
    auto* platform = static_cast<FlyingCell*>(field.getCellAt(Slot(1, 0)));
    // Of the slaves 2, 2 and 3 one remains: the second 2 is a duplicate and slot 3 holds no
    // platform.
    ASSERT_EQ(platform->slaves().size(), 1u);
    EXPECT_TRUE(platform->slaves()[0]->isSlave());
    EXPECT_EQ(complaints("duplicate slave") + complaints("not found index") + complaints("Period of flying cell"), 3);
    EXPECT_FALSE(platform->isEndPoint(Slot(1, 0)));

    // The platform is taken off the board before it is added at its new slot, and its path
    // advances after that. Ice and fog travel with it and leave a hole behind, while createXY()
    // still gives the slot where it was built.
    field.delCell(platform, true);
    field.addCell(platform, Slot(0, 0));
    platform->advancePath();
    EXPECT_TRUE(platform->isEndPoint(platform->path().front()));
    EXPECT_EQ(platform->createXY(), Slot(1, 0));
    EXPECT_EQ(kit::boardText(field), ".+ice1+fog+platform # .+platform .\n");
    EXPECT_EQ(field.fogsLayer()->at(0)->x(), 0);
    EXPECT_EQ(field.cellsLayer()->indexOf(platform), 0);
}
