#include "kit/BoardTest.h"
#include "match3/board/fruit/FruitFactory.h"

using namespace game;
using Generation = kit::BoardTest;

namespace {

/// The share of each result among many draws.
template <class Draw>
std::map<int, double> sharesOf(Draw draw) {
    constexpr int DRAWS = 4000;
    std::map<int, double> shares;
    for (int i = 0; i < DRAWS; ++i)
        shares[draw()] += 1.0 / DRAWS;
    return shares;
}

std::vector<int> drawable(const FruitField& field, bool noAmulets = false) {
    std::vector<int> types;
    for (const auto& share : sharesOf([&] { return field.generator().getRandomFruitType(false, noAmulets); }))
        types.push_back(share.first);
    return types;
}

struct CollectableSpirit : Fruit {
    CollectableSpirit() : Fruit(SPIRIT + COLOR_RED, COLOR_RED) {}
    using Fruit::countAsCollected;
};

} // namespace

TEST_F(Generation, DrawsByWeight) {
    const FruitField& field = build(".", R"({"elementsChances": {"1": 1, "2": 3, "3": 0, "124": 4}})");
    auto shares = sharesOf([&] { return field.generator().getRandomFruitType(); });
    EXPECT_NEAR(shares[1], 0.125, 0.03);
    EXPECT_NEAR(shares[2], 0.375, 0.03);
    EXPECT_EQ(shares[3], 0);
    EXPECT_EQ(drawable(field, true), (std::vector{1, 2}));
    EXPECT_EQ(drawable(build(".", R"({"elementsChances": {"1": 0}})")), std::vector{FRUIT_NONE});
}

TEST_F(Generation, LimitedKindsAreDrawnOnlyWhileTheLevelWantsOne) {
    const char* level = R"({"elementsChances": {"1": 1, "71": 1, "171": 1, "183": 1}, "bombsConfig": {"maxBomb": 2},
        "ingridients": {"170": {"min": 1, "max": 5}}, "chest": {"3": {"min": 1}}})";
    EXPECT_EQ(drawable(build("rBomb .", level)), (std::vector{1, 71, 171, 183}));
    EXPECT_EQ(drawable(build("rBomb gBomb butterfly1", level)), (std::vector{1, 183}));
    EXPECT_EQ(drawable(build(".+@butterfly .+@chest", level)), (std::vector{1, 71}));

    const char* withoutMax = R"({"elementsChances": {"1": 1, "171": 1}, "ingridients": {"170": {"min": 1}}})";
    EXPECT_EQ(drawable(build(".", withoutMax)), std::vector{1});
}

TEST_F(Generation, StampsFillUpToMinAndStopAtMax) {
    FruitField& field = build(". . . .+@stampRand", R"({"stamp": {"min": 2, "max": 3}})");
    Generator& generator = field.generator();
    const auto place = [&](int x) {
        field.addStampFruit(FruitFactory::randomStampFruit(field), Slot(x, 0));
        return field.getFruitAt(Slot(x, 0))->isStamp();
    };
    const auto replace = [&](int x) { return field.delFruit(field.getFruitAt(Slot(x, 0))), place(x); };

    generator.calcStampSpawnRandom();
    EXPECT_TRUE(place(0));
    EXPECT_FALSE(place(1)) << "the cell that is to become a stamp counts as one";
    generator.resetCanAddStamp();
    EXPECT_TRUE(replace(1));
    EXPECT_FALSE(place(2));
    EXPECT_TRUE(replace(0));
    EXPECT_FALSE(replace(0));
}

TEST_F(Generation, TheMiddleChestColourComesTwiceAsOften) {
    const FruitField& field =
        build(".", R"({"chest": {"1": {"min": 1}, "2": {"min": 0}, "4": {"min": 1}, "6": {"min": 1}}})");
    auto shares = sharesOf([&] { return field.generator().getChestIfCan(); });
    EXPECT_NEAR(shares[1], 0.25, 0.03);
    EXPECT_NEAR(shares[4], 0.5, 0.03);
    EXPECT_NEAR(shares[6], 0.25, 0.03);
}

TEST_F(Generation, OnlyACollectedElementUsesUpTheLevelsStock) {
    FruitField& field = build(".", R"({"ingridients": {"90": {"min": 1, "max": 2}}})");
    const Generator& generator = field.generator();
    const auto placeSpirit = [&] {
        const auto spirit = make<CollectableSpirit>();
        field.addFruit(spirit, Slot(0, 0));
        EXPECT_FALSE(generator.canAddSpirit());
        return spirit;
    };

    for (int round = 0; round < 3; ++round) {
        make<CollectableSpirit>()->dispose();
        field.delFruit(placeSpirit());
        EXPECT_TRUE(generator.canAddSpirit());
    }

    auto spirit = placeSpirit();
    field.delFruit(spirit, true); // a platform carries it
    field.addFruit(spirit, Slot(0, 0));
    EXPECT_FALSE(generator.canAddSpirit());
    spirit->countAsCollected();
    field.delFruit(spirit);
    EXPECT_TRUE(generator.canAddSpirit());

    spirit = placeSpirit();
    field.delFruit(spirit, true);
    spirit->countAsCollected();
    spirit->dispose();
    EXPECT_FALSE(generator.canAddSpirit());
}

TEST_F(Generation, SpawnsMakeTheirOwnKindOrNothing) {
    const char* level =
        R"({"elementsChances": {"3": 1, "172": 1}, "chest": {"5": {"min": 1}}, "stamp": {"min": 1, "max": 1},
        "ingridients": {"90": {"min": 1, "max": 1}, "170": {"min": 1, "max": 1}, "101": {"min": 1}}})";
    const std::pair<const char*, int> CASES[] = {
        {".+@spirit", 93}, {".+@butterfly", BUTTERFLY}, {".+@chest", CHEST}, {".+@stamp", 4003}, {".+@spawn", 0},
        {".+@exit", 0},    {".+maple1+@chest", 0},      {".+@air", 0} /* no goal asks for it */};
    for (const auto& [cell, type] : CASES) {
        const FruitField& field = build(concat(cell, " .+@butterfly"), level);
        const Ref<Fruit> element = field.getCellAt(Slot(0, 0))->spawn()->getElement(field, false, Slot(0, 0));
        EXPECT_EQ(element ? element->fruitType() : 0, type) << cell;
    }
}
