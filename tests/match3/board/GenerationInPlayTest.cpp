#include "kit/LevelTest.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/play/VictoryCondition.h"

using namespace game;
using GenerationInPlay = kit::LevelTest;

TEST_F(GenerationInPlay, TimePiecesComeByTheirShareUntilTheFirstStar) {
    start(withSpareMove("gTime"), R"({"gameType": "time", "timeLimit": 60, "elementsChances": {"1": 1, "3": 1, "4": 1},
                                      "timeBulbs": {"61": {"min": 1}, "64": {"min": 1}}})");
    const auto draws = [this](bool noTimeBulb) {
        std::map<int, int> counts;
        for (int i = 0; i < 3000; ++i)
            ++counts[field().generator().getRandomFruitType(noTimeBulb)];
        return counts;
    };
    auto counts = draws(false);
    EXPECT_NEAR(counts[61], 500, 80);
    EXPECT_EQ(counts[64], 0) << "one is on the board";
    EXPECT_NEAR(counts[3], 1000, 100);
    EXPECT_EQ(draws(true)[61], 0);
    screen().setProgress(1);
    EXPECT_EQ(draws(false)[61], 0);
}

TEST_F(GenerationInPlay, RunesAndBallsStopWhenTheGoalIsCovered) {
    start(withSpareMove("r+@air g+@ball b+@ball air"), R"({"victory": {"101": 3, "201": 1},
        "ingridients": {"101": {"min": 2}, "201": {"min": 1}},
        "ballDrop": [{"id": 11, "x": 1, "y": 0, "config": [{"x": 1, "y": 0}, {"x": 2, "y": 0}]}]})");
    const auto yieldOf = [this](int x) {
        const Ref<Fruit> element = field().getCellAt(Slot(x, 0))->spawn()->getElement(field(), false, Slot(x, 0));
        if (element)
            element->dispose();
        return element ? element->fruitType() : 0;
    };
    EXPECT_EQ(yieldOf(1), BALL);
    EXPECT_EQ(yieldOf(2), 0) << "no road starts here";

    game().victoryCondition()->change(RUNE_AIR);
    EXPECT_EQ(yieldOf(0), RUNE_AIR);
    const Ref<Fruit> flying = FruitFactory::create(RUNE_AIR);
    field().animationLayer()->add(flying);
    screen().flyToGlory(flying, RUNE_AIR, Shape::None, false);
    EXPECT_EQ(yieldOf(0), 0) << "one collected, one on the board, one on its way";
}
