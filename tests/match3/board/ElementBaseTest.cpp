#include "kit/BoardTest.h"
#include "match3/board/fruit/FruitFactory.h"

using namespace game;
using ElementBase = kit::BoardTest;

TEST_F(ElementBase, TheFactoryMakesElementsAndNothingOfOtherCodes) {
    build(".");
    for (int code : {0, 1003, 107, 110, 118, 123, 126, 127, 131, 150, 190, -3})
        EXPECT_EQ(FruitFactory::create(code), nullptr) << code;
    EXPECT_EQ(complaints("FruitFactory"), 0);

    const struct {
        int code, type, color;
    } CASES[] = {{61, 61, 1},     {3004, 4, 4},    {4003, 4003, 3}, {46, 46, 6},
                 {130, CLOUD, 0}, {193, JEWEL, 0}, {183, CHEST, 0}};
    for (const auto& c : CASES) {
        const Ref<Fruit> fruit = FruitFactory::create(c.code);
        EXPECT_EQ(fruit->fruitType(), c.type);
        EXPECT_EQ(fruit->color(), c.color) << c.code;
        EXPECT_EQ(&fruit->kind(), &ElementKind::of(c.type));
        fruit->dispose();
    }
}

TEST_F(ElementBase, OnlyPlainAndTimePiecesCountABonus) {
    const FruitField& field = build("g2 rTime r- rStamp");
    for (Fruit* fruit : field.getAllFruits())
        fruit->addBonusCounter(1);
    EXPECT_EQ(field.getFruitAt(Slot(1, 0))->timeBonus(), 4);
    for (Fruit* fruit : field.getAllFruits())
        fruit->addBonusCounter(1);
    EXPECT_EQ(kit::boardText(field), "g3 rTime3 r- rStamp\n");
    EXPECT_EQ(field.getFruitAt(Slot(0, 0))->toString(), "Simple green +2 (x=0, y=0)");
}

TEST_F(ElementBase, AHintPulsesAndRestsUntilItIsEnded) {
    Fruit& fruit = *build("r").getFruitAt(Slot(0, 0));
    fruit.playHint();
    for (int round = 0; round < 2; ++round) {
        step(210);
        EXPECT_NEAR(fruit.fruitScale(), 1.1, 0.01);
        step(1400);
        EXPECT_EQ(fruit.fruitScale(), 1);
        step(350);
    }
    step(100);
    fruit.destroyHint();
    step(2000);
    EXPECT_EQ(fruit.fruitScale(), 1);
    EXPECT_FALSE(fruit.isHintState());
}

TEST_F(ElementBase, EffectsReportTheirEndOnceWithoutArt) {
    FruitField& field = build("r g rS");
    Fruit* red = field.getFruitAt(Slot(0, 0));
    Fruit* super = field.getFruitAt(Slot(2, 0));
    std::vector<std::string> ends;
    red->playMatchLStart(0);
    red->playMatch3([&] { ends.push_back("skipped burst"); });
    EXPECT_EQ(field.animationLayer()->count(), 0) << "the flash of its L stands for this burst";
    red->playMatch3([&] { ends.push_back("burst"); });
    red->addBossSplashAnimation([&] { ends.push_back("splash"); });
    field.getFruitAt(Slot(1, 0))->playMatchCollect({}, [&](Sprite*, int type) {
        ends.push_back(std::to_string(type));
    });
    field.delFruit(red);
    super->playSuperFinishAnimation();
    field.delFruit(super, true);
    step(5000);
    EXPECT_THAT(ends, testing::UnorderedElementsAre("burst", "splash", "4"));
    EXPECT_TRUE(super->disposed());
    EXPECT_EQ(field.animationLayer()->count() + field.animationBackLayer()->count(), 0);
}

TEST_F(ElementBase, MatchEffectsCallBackOnceAndTheBombsAlsoWithoutATarget) {
    FruitField& field = build("r g b y amulet1 cloud1");
    std::string ends;
    const auto note = [&ends](const char* effect) { return [&ends, effect] { ends += effect; }; };
    const auto piece = [&field](int x) { return field.getFruitAt(Slot(x, 0)); };
    piece(0)->playMatchLStart(0, note("L"));
    piece(1)->playMatch5({}, note("5"));
    piece(2)->playMatchTStart(Point{}, note("T"));
    EXPECT_EQ(ends, "");
    piece(3)->playMatchTStart(std::nullopt, note("t"));
    piece(5)->playMatchTStart(Point{}, note("c"));
    EXPECT_EQ(ends, "tc");

    piece(4)->match3NeedBig = true;
    piece(4)->playMatch3(note("A"));
    EXPECT_EQ(field.animationLayer()->at(0)->scaleX(), 1.5);
    step(5000);
    std::ranges::sort(ends);
    EXPECT_EQ(ends, "5ALTct");
    EXPECT_EQ(field.animationLayer()->count() + field.animationBackLayer()->count(), 0);
}
