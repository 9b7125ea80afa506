// One player's life from the first start on, against the servers' handlers: with every fault, and killed at every
// point.
#include "server/ClientTest.h"
#include "state/SharedManager.h"

namespace game {
namespace {

// What a player has, taken from the save or from the screen and compared as a whole, so that a
// step that is half done matches neither the standing before it nor the one after.
struct Standing {
    bool operator==(const Standing&) const = default;

    int coins;
    int lives;
    int fireballs;
    int level;
};

// GoogleTest finds this by the type of its argument, so it must stay in the namespace of Standing.
// Without it a failed comparison would show raw bytes.
void PrintTo(const Standing& standing, std::ostream* out) {
    *out << standing.coins << " coins, " << standing.lives << " lives, " << standing.fireballs << " fireballs, level "
         << standing.level;
}

// One move of the script. The call may return before the servers have answered, so the standing
// holds once the move has settled. It is that of the home account, even while somebody else is
// logged in.
struct Step {
    const char* name;
    std::function<void()> act;
    Standing then;     ///< at home
    bool paid = false; ///< with money: it is safe before the next turn
};

using Circumstances = std::tuple<const char* /*home network*/, std::optional<Fault>>;

class Life : public ClientTest, public testing::WithParamInterface<Circumstances> {
protected:
    static constexpr double LONGEST_WAIT_MS = 16'000; ///< three silent requests in a row

    // Each standing builds on the one before, so a step put in or taken out changes the numbers of
    // those after it. The steps hold a pointer to the test and must not outlive it.
    std::vector<Step> script() {
        // Names the home account outright, so that a purchase reaches it while another is logged
        // in.
        const auto buy = [this](const char* product) { EXPECT_TRUE(Connection::addPurchasedItem(product, account)); };
        const auto waitForLife = [] {
            wait(1800);
            Connection::checkUserLife();
        };
        // A start takes a life, and a win gives it back and opens the next level. The fireballs
        // cost 59 (150 to 91) and come in threes. The starter pack adds 50 coins and three
        // fireballs (91 to 141, 3 to 6), and coins_pack_2 adds 135 (141 to 276).
        return {
            {"first start", [this] { enter(home); }, {50, 5, 0, 1001}},
            {"start", [this] { start(); }, {50, 4, 0, 1001}},
            {"win", [this] { end(1001, true); }, {50, 5, 0, 1002}},
            {"start", [this] { start(); }, {50, 4, 0, 1002}},
            {"lose", [this] { end(1002, false); }, {50, 4, 0, 1002}},
            {"start again", [this] { start(); }, {50, 3, 0, 1002}},
            {"lose again", [this] { end(1002, false); }, {50, 3, 0, 1002}},
            {"buy coins", [buy] { buy("coins_pack_100"); }, {150, 3, 0, 1002}, true},
            {"buy fireballs", [] { Connection::buyBoosterForSeeds(item(1)); }, {91, 3, 3, 1002}},
            {"wait for a life", waitForLife, {91, 4, 3, 1002}},
            {"leave", [this] { enter(away); }, {91, 4, 3, 1002}},
            {"a purchase for home arrives", [buy] { buy("starterpack"); }, {141, 4, 6, 1002}, true},
            {"a sister logs in", [this] { enterAs("88", CurrentNetwork::FBMOBILE); }, {141, 4, 6, 1002}},
            {"another arrives", [buy] { buy("coins_pack_2"); }, {276, 4, 6, 1002}, true},
            {"come back", [this] { enterAs(ME, home); }, {276, 4, 6, 1002}},
            {"start", [this] { start(); }, {276, 3, 6, 1002}},
            {"win again", [this] { end(1002, true); }, {276, 4, 6, 1003}},
        };
    }

    /// A new device and new servers. The fault strikes all that carries progress; only Facebook's login gets through,
    /// without which nobody plays there.
    void beBorn() {
        facebook = nullptr;
        servers.reset();
        // The counter gives each birth a folder of its own, device1, device2 and so on, so that no
        // life finds the saves of an earlier one.
        restart({.backend = Backend::Null, .storageDir = concat(folder(), "/device", ++_devices)});
        servers.emplace();
        servers->setLatency(40);
        // The faults are set before the launch, so that the first start already meets them.
        // Without a fault the servers stay sound.
        if (const std::optional<Fault> fault = std::get<1>(GetParam())) {
            servers->fail(Service::SaveBackend, *fault);
            servers->fail(Service::GameServer, *fault, {.name = "save"});
        }
        launch();
    }

    /// Lets the step run its course. Asks after every turn in which the disk or a server has seen something new, and
    /// gives up at the first true.
    bool settleUnless(const std::function<bool()>& isTheEnd) {
        // What a kill could make a difference to: the stored save and the number of calls to each
        // service. A turn that changes none of them need not be tried as a moment to kill.
        const auto trace = [this] {
            const Value stored = SharedManager::getSharedObjectData(Accounts::storeOf(account));
            return concat(stored, servers->calls(Service::GameServer).size(),
                          servers->calls(Service::SaveBackend).size());
        };
        std::string last;
        bool hasTurned = false; // the first question comes before any turn
        return stepUntil(
            [&] {
                if (!std::exchange(hasTurned, true))
                    return false;
                const std::string now = trace();
                // The question is asked after a change and not otherwise, so a counter in it
                // counts changes, not turns. The empty first value makes the first turn count as
                // one.
                return std::exchange(last, now) != now && isTheEnd();
            },
            LONGEST_WAIT_MS);
    }

    Standing inSave() const {
        const Value own = user(account);
        return {own["coins"].toInt(), own["life"].toInt(), savedBoosters(17, account), own["mirel_level"].toInt()};
    }
    // Reads whoever is logged in, so it can be compared with the script while that is the home
    // account.
    static Standing onScreen() {
        return {player().coins(), player().life(), UserBoosters::getCountById(17), player().mirel_level()};
    }
    // A win recorded twice is as wrong as one lost. At level 1003 this looks at 1001 and 1002; at
    // 1001 there is nothing to look at.
    static void expectAllWinsRecorded() {
        for (int level = 1001; level < player().mirel_level(); ++level)
            EXPECT_EQ(UserLevels::getLevelRecord(level).value_or(LevelRecord()).win_count, 1) << level;
    }

    void enterAs(const char* id, const std::string& network) {
        facebook->me = kit::person(id);
        enter(network);
    }

    // Must stay ahead of the two members below, which are initialised from it.
    const std::string home = std::get<0>(GetParam());
    // The guest's account is the bare network name; another has the person's id after a slash.
    const std::string account = home == CurrentNetwork::NO ? home : home + "/" + ME;
    const std::string away = home == CurrentNetwork::NO ? CurrentNetwork::FBMOBILE : CurrentNetwork::NO;

private:
    int _devices = 0;
};

TEST_P(Life, GivesTheExpectedCoinsLivesBoostersAndLevels) {
    beBorn();
    for (const Step& next : script()) {
        SCOPED_TRACE(next.name);
        next.act();
        // Long enough for requests that get no answer to run out, so that the next step does not
        // begin in the middle of this one.
        step(LONGEST_WAIT_MS);
        ASSERT_TRUE(connectionState().AuthSocReady);
        ASSERT_EQ(inSave(), next.then);
        // While another account is logged in the screen shows that one's numbers, and the save
        // alone is compared.
        if (Accounts::isCurrent(account))
            ASSERT_EQ(onScreen(), next.then);
    }
    expectAllWinsRecorded();

    // Once the servers are well again, the next request brings them up to date.
    servers->mendAll();
    CurrentNetwork::isNO() ? Connection::auth() : Connection::openLocation();
    step(1000);
    const Value kept = CurrentNetwork::isNO() ? servers->saveOf("kelto_id=" + saved()["kelto_id"].toText())
                                              : servers->account(ME)["save"];
    EXPECT_EQ(kept["user"]["mirel_level"], 1003);
    EXPECT_EQ(kept["user"]["coins"], 276);
    // Levels 1001 and 1002, the two that were won.
    EXPECT_EQ(kept["levels"].size(), 2u);
}

TEST_P(Life, LosesNothingAndGainsNothingByAKill) {
    const std::vector<Step> steps = script();
    int unwrittenSteps = 0;
    // Begins with the second step, since a kill is measured against the standing of the step
    // before. Each round lives a new life up to the fatal step and kills one change later than the
    // last. It ends with a round in which the step ran out before the kill was due.
    for (size_t fatal = 1; fatal < steps.size(); ++fatal) {
        // Turn 0 is right after the step's own call.
        for (int turns = 0, killed = true; killed; ++turns) {
            SCOPED_TRACE(concat(steps[fatal].name, ", killed after turn ", turns));
            beBorn();
            for (size_t earlier = 0; earlier < fatal; ++earlier) {
                steps[earlier].act();
                step(LONGEST_WAIT_MS);
            }
            steps[fatal].act();
            // With turns at 2, the first change brings the counter to 1 and the second to 0, which
            // ends the wait. Turn 0 skips the wait, so nothing runs between the step's call and
            // the kill.
            killed = turns == 0 || settleUnless([left = turns]() mutable { return --left == 0; });

            relaunch();
            // The faults still stand during the relaunch, and are gone before the login that has
            // to get through.
            servers->mendAll();
            logIn(home);
            const bool mayBeUnwritten = turns == 0 && !steps[fatal].paid;
            // A step without money may be lost if no turn followed it, but then as a whole: after
            // "buy fireballs" either 150 coins and none, or 91 coins and three.
            if (mayBeUnwritten && onScreen() != steps[fatal].then) {
                ASSERT_EQ(onScreen(), steps[fatal - 1].then);
                ++unwrittenSteps;
            } else {
                ASSERT_EQ(onScreen(), steps[fatal].then);
            }
            expectAllWinsRecorded();
        }
    }
    EXPECT_GT(unwrittenSteps, 0) << "these were no kills: the run has written its saves at its end";
}

std::vector<std::optional<Fault>> faults() {
    std::vector<std::optional<Fault>> all(std::begin(kit::ALL_FAULTS), std::end(kit::ALL_FAULTS));
    // The empty entry stands for servers without a fault.
    all.emplace_back();
    return all;
}

INSTANTIATE_TEST_SUITE_P(On, Life,
                         testing::Combine(testing::Values(CurrentNetwork::NO, CurrentNetwork::FBMOBILE),
                                          testing::ValuesIn(faults())),
                         [](const auto& test) {
                             // The name needs both parts to be unique, as GoogleTest demands
                             // within a suite.
                             const std::optional<Fault> fault = std::get<1>(test.param);
                             return concat(std::get<0>(test.param), "_",
                                           fault ? testing::PrintToString(*fault) : "Sound");
                         });

} // namespace
} // namespace game
