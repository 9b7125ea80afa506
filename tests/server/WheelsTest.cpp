/*
 * Rolls the wheel and the mines through the client's handlers and checks prizes, costs and
 * counters. The tests put JSON tables in place, by name or straight as an argument, and read the
 * prize that the result callback delivers. Mine rolls need the mines set up and opened first. The
 * rolls of one test share the user's coins, the roll count and the clock, so their order matters
 * to the numbers expected.
 */
#include "engine/base/Random.h"
#include "player/catalog/CraftResources.h"
#include "player/catalog/MineData.h"
#include "server/ClientTest.h"
#include "server/WheelOfFortune.h"

#include <set>

namespace game {
namespace {

using testing::ElementsAre;

class Wheels : public LocalTest {
protected:
    static void configure(const char* name, std::string_view document) {
        TesselAssets::instance().getAssets().addObject(name, json(document));
    }
    // The prize is read as soon as the call returns, so the callback must have run by then. A roll
    // that gives no result leaves a null Value.
    Value roll() {
        Value prize;
        Connection::wheel(
            {}, [&](const Value& result) { prize = result; }, failed());
        return prize;
    }

    static void openMine() {
        CraftResources::init(kit::shippedConfig("items"), json(R"({"9": {"cooldown": 900, "ids": ["7", "3"]}})"), {});
        CraftResources::setMinesOpen(true);
    }
    Value rollMine(int stars) {
        Value rolled;
        Connection::wheelMine(
            Value::object({{"mine_id", 9}, {"stars_count", stars}}), [&](const Value& result) { rolled = result; },
            failed());
        // Runs a turn for the answer before the local that the callback writes to is read and goes
        // out of scope.
        step(0);
        return rolled;
    }
    static int resourcesHeld() { return UserCraftItems::getCountById("7") + UserCraftItems::getCountById("3"); }
};

TEST_F(Wheels, TheFirstRollsHaveTheirOwnTableAndEveryFifthIsFixed) {
    configure("wheel_of_fortune_fb",
              R"({"roll_5_prize": 0, "prizes": {"0": {"id": 10}, "1": {"id": 11}, "2": {"id": 12}},
        "chances_first_5_payed_rolls": {"1000000": {"0": 0, "1": 1}, "1": {"0": 1}},
        "chances": {"1000000": {"2": 1}, "2": {"0": 7}, "1": {"0": 3}}})");
    std::vector<int> prizes;
    for (int i = 0; i < 9; ++i)
        prizes.push_back(roll()["prize"].toInt());
    // Rolls 1 to 4 use the table for the first five and give prize 1, id 11. The fifth is fixed at
    // prize 0, id 10. From the sixth on the general table gives prize 2, id 12.
    EXPECT_THAT(prizes, ElementsAre(11, 11, 11, 11, 10, 12, 12, 12, 12));
    // The tenth roll is fixed again. Its count is the 3 of band "1", not the 7 of band "2", though
    // both hold prize 0.
    EXPECT_EQ(roll(), json(R"({"prize": 10, "prize_count": 3, "free_tries": 0})"));
}

TEST_F(Wheels, ADrawFallsIntoTheBandOfTheSmallestKeyThatHoldsIt) {
    seedRandom(5);
    // Works out beforehand the number from 1 to 1000000 that the roll will draw, which needs the
    // table draw to be the first use of random() after seeding.
    const int draw = static_cast<int>(random() * 1'000'000) + 1;
    // A key equal to the draw still holds it and gives id 1. With a key one lower the draw falls
    // through to band 999999 and gives id 2.
    for (const auto& [key, prize] : {std::pair(draw, 1), {draw - 1, 2}}) {
        configure("wheel_of_fortune_fb", concat(R"({"prizes": {"0": {"id": 1}, "1": {"id": 2}},
            "chances": {"999999": {"1": 1}, ")",
                                                key, R"(": {"0": 1}}})"));
        seedRandom(5);
        EXPECT_EQ(roll()["prize"], prize);
    }
}

TEST_F(Wheels, TablesWithoutAPrizeGiveNoneButTheRollCounts) {
    for (const char* document : {R"({"chances": {"1": {"0": 1}}})", R"({"chances": {"1000000": {"4": 1}}})"}) {
        configure("wheel_of_fortune_fb", document);
        EXPECT_TRUE(roll().isNull());
    }
    configure("wheel_of_fortune_fb", "[]");
    roll();
    EXPECT_THAT(ends, ElementsAre("Internal Error"));
    // Two rolls without a prize and the one that ended in an error make three.
    EXPECT_EQ(saved()["wheel"]["wheel_rolls_count"], 3);
}

TEST_F(Wheels, AMineIsFreeOncePerCooldownAndGivesByTheStars) {
    openMine();
    setUser(R"({"coins": 12})");
    EXPECT_EQ(rollMine(9)["msecs_before_next_roll"], 900);
    wait(100);
    EXPECT_EQ(rollMine(10)["rolled_items"].size(), 2u);
    // The paid roll does not restart the cooldown: 900 less the 100 waited leaves 800. The two
    // paid rolls together cost 10 of the 12 coins.
    EXPECT_EQ(rollMine(15)["msecs_before_next_roll"], 800);
    EXPECT_EQ(player().coins(), 2);

    const Value refused = rollMine(15);
    EXPECT_TRUE(refused["is_rolled"] == false && refused["mine_items"].isNull() && refused["wheel_position"] == 0);
    EXPECT_EQ(resourcesHeld(), 6);
    wait(800);
    // 100 and 800 waited make up the cooldown of 900, so this roll is free; the 2 coins left did
    // not pay for the roll refused above.
    EXPECT_EQ(rollMine(14)["is_rolled"], true);
    EXPECT_EQ(resourcesHeld(), 8);

    CraftResources::updateMineTimeLeftToRestore(9, 300);
    wait(100);
    WheelOfFortune::updateMinesTimeLeftToRestore(CraftResources::getMines());
    EXPECT_EQ(CraftResources::getMineData(9)->getTimeLeftToRestore(), 200);

    WheelOfFortune::updateMineLastRolled("9", 4e9); // the clock was ahead
    // With 2 coins this must be a free roll: a last roll that lies in the future does not lock the
    // mine.
    EXPECT_EQ(rollMine(14)["is_rolled"], true);
}

TEST_F(Wheels, AMineRollThatFailsCostsNothing) {
    rollMine(0);
    openMine();
    rollMine(0);
    configure("mines_drop_chance", R"({"mines_items_positions": "2222222221",
        "drop_chance": {"1": {"payed_roll": [{"chance": 0, "items": ["1"]}]}}})");
    rollMine(0);
    EXPECT_THAT(ends, ElementsAre(testing::HasSubstr("No mine"), testing::HasSubstr(R"(Can't find "1" combination)")));
    EXPECT_EQ(user()["coins"], 50);
}

TEST_F(Wheels, AMineStopsOnTheSectorsThatItGives) {
    std::set<int> starts;
    for (int i = 0; i < 100; ++i) {
        const auto win = WheelOfFortune::calculateMineWin(json(R"([{"chance": 33.3, "items": ["1", "1", "2"]}])"),
                                                          "1112122211", {"a", "b"});
        EXPECT_EQ(win.resources, json(R"({"a": 2, "b": 1})"));
        starts.insert(win.wheel_pos);
    }
    // Counted from 0, the three sectors from 1, 2 and 7 read 112, 121 and 211: two of "1" and one
    // of "2" in whatever order. Starts 8 and 9 wrap round to 111 and do not fit.
    EXPECT_THAT(starts, ElementsAre(1, 2, 7));
}

} // namespace
} // namespace game
