#include "engine/time/Run.h"
#include "kit/LevelTest.h"
#include "match3/elements/butterflies/Butterfly.h"
#include "match3/elements/clouds/Cloud.h"
#include "match3/elements/flowers/Flower.h"
#include "match3/play/VictoryCondition.h"

using namespace game;

namespace {

constexpr Slot TARGET(0, 0);

class Obstacles : public kit::LevelTest {
protected:
    /// A red match with one cell next to the element; nothing refills.
    void matchNextTo(const std::string& element, std::string goals = R"({"6": 99})") {
        play(withSpareMove(element + " r r g\n# # # r"), R"({"elementsChances": {}, "victory": )" + goals + "}");
        swap({3, 1}, {3, 0});
    }
};

} // namespace

TEST_F(Obstacles, EachTakesItsNumberOfHitsAndCountsOnce) {
    const struct {
        const char* word;
        int goal, booster, hits;
    } CASES[] = {
        {"cloud1", CLOUD, NO_BOOSTER, 1},
        {"cloud2", CLOUD, NO_BOOSTER, 2},
        {"cloud3", CLOUD, NO_BOOSTER, 3},
        {"cloud3", CLOUD, BOOSTER_FIREBALL, 1},
        {"cloud3", CLOUD, BOOSTER_FROZEN, 1},
        {"bCloud", COLORED_CLOUD, NO_BOOSTER, 1},
        {"160", COLORED_CLOUD, NO_BOOSTER, 1},
        {"flower4", FLOWERS, BOOSTER_FIREBALL, 4},
        {"flower1", FLOWERS, NO_BOOSTER, 1},
        {"146", FLOWERS, NO_BOOSTER, 1},
        {"butterfly3", BUTTERFLY, BOOSTER_FIREBALL, 3},
        {"butterfly1", BUTTERFLY, NO_BOOSTER, 1},
        {"176", BUTTERFLY, NO_BOOSTER, 1},
        {"rSpirit", SPIRIT, BOOSTER_LIGHTING, 3},
        {"rSpirit", SPIRIT, BOOSTER_FIREBALL, 1},
        {"rSpirit", SPIRIT, BOOSTER_FROZEN, 1},
    };
    for (const auto& test : CASES) {
        SCOPED_TRACE(test.word + (" by " + std::to_string(test.booster)));
        play(withSpareMove(test.word), R"({"victory": {")" + std::to_string(test.goal) + R"(": 5}})");
        const Fruit* element = at(TARGET);
        int hits = 0;
        for (; at(TARGET) == element && hits < 9; ++hits)
            hit(TARGET, NO_INITIATOR, test.booster);
        step(3000);
        EXPECT_EQ(hits, test.hits);
        EXPECT_EQ(collected(test.goal), 1);
        EXPECT_TRUE(element->disposed());
    }
}

TEST_F(Obstacles, WhichOfThemAMatchNextToThemClears) {
    const std::pair<const char*, bool> CASES[] = {
        {"cloud1", true},
        {"cloud2", false},
        {"cloud1+<>^_b", false},
        {"rCloud", true},
        {"gCloud", false},
        {"160", false},
        {"rCloud+<>^_b", false},
        {"flower1", true},
        {"flower1+<>^_b", false},
        {"butterfly1", true},
        {"butterfly1+fog", false},
        {"butterfly1+maple1", false},
        {"butterfly1+<>^_b", false},
    };
    for (const auto& [word, cleared] : CASES) {
        matchNextTo(word);
        EXPECT_EQ(at(TARGET) == nullptr, cleared) << word;
    }
}

TEST_F(Obstacles, AMatchTakesOneLifeAndARemovalNextToThemNone) {
    matchNextTo("cloud3");
    EXPECT_EQ(static_cast<Cloud*>(at(TARGET))->life(), 2);
    matchNextTo("flower4");
    EXPECT_EQ(static_cast<Flower*>(at(TARGET))->life(), 3);
    matchNextTo("butterfly3");
    EXPECT_EQ(static_cast<Butterfly*>(at(TARGET))->life(), 2);

    play(withSpareMove("cloud1 r flower1\n# rCloud"));
    hit({1, 0});
    EXPECT_EQ(board(2), kit::tidy("cloud . flower\n# Cloud"));
}

TEST_F(Obstacles, ACloudRemembersTheMatchThatHitItUntilTheFall) {
    play(withSpareMove("cloud3 r r g\n# # # r"), R"({"elementsChances": {}})");
    auto* cloud = static_cast<Cloud*>(at(TARGET));
    cloud->burnNearCombination(COLOR_RED, {field().getCellAt({1, 0}), field().getCellAt({2, 0})});
    EXPECT_TRUE(cloud->wasBurnBy({2, 0}));
    EXPECT_FALSE(cloud->wasBurnBy({3, 0}));

    swap({3, 1}, {3, 0});
    EXPECT_EQ(cloud->life(), 1);
    EXPECT_FALSE(cloud->wasBurnBy({2, 0}));
}

TEST_F(Obstacles, ACloudCountsOnceAgainstABoss) {
    play(withSpareMove("cloud1 rCloud"),
         R"({"gameType": "boss", "bossHitPoints": 100, "victory": {"106": 1, "160": 1}})");
    hit({0, 0});
    EXPECT_EQ(game().victoryCondition()->count(), 1);
    hit({1, 0});
    EXPECT_EQ(game().victoryCondition()->count(), 2);
}

TEST_F(Obstacles, DominoPointsComeOnlyForAWantedCloudButForEveryCreatureThatLands) {
    const auto pointsFor = [this](const char* word, const std::string& goal) {
        play(withSpareMove(word), R"({"gameType": "domino", "victoryScore": 9000, "victory": {")" + goal + R"(": 5}})");
        hit(TARGET, NO_INITIATOR, BOOSTER_FIREBALL);
        const int atOnce = screen().score();
        step(3000);
        return std::pair(atOnce, screen().score());
    };
    EXPECT_EQ(pointsFor("cloud1", "106"), std::pair(100, 100));
    EXPECT_EQ(pointsFor("cloud1", "6"), std::pair(0, 0));
    EXPECT_EQ(pointsFor("butterfly1", "6"), std::pair(0, 100));
    EXPECT_EQ(pointsFor("rSpirit", "90"), std::pair(0, 100));
}
