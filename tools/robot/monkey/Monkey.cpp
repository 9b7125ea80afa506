#include "robot/monkey/Monkey.h"

#include "engine/formats/Json.h"
#include "player/catalog/LocationList.h"
#include "robot/monkey/Checkup.h"
#include "robot/monkey/Mischief.h"
#include "shell/MobileNetworkingManager.h"
#include "showroom/Adverts.h"
#include "showroom/Mines.h"

#include <algorithm>

namespace game {
namespace {

constexpr int STEPS_BETWEEN_CHECKUPS = 300; ///< on average
constexpr double LOGIN_MS = 30'000;

/// Where the player stands at first.
struct Player {
    Value user; ///< undefined for a new one
    bool isLoggedIn = false;
    bool isInFirstWorld = false;
};

Player drawPlayer(Dice& dice) {
    if (dice.chance(0.15))
        return {};
    // Near the lessons of the boosters, the bosses and the end of the world, or anywhere.
    constexpr int LEVELS[] = {1004, 1008, 1010, 1014, 1015, 1044, 1045, 1060, 1119, 1120};
    constexpr int FIRST_WORLD_LEVELS[] = {1, 6, 6, 7, 8, 14, 15, 45, 46, 100, 239};
    constexpr int COINS_AT_FIRST[] = {0, 20, 60, 500, 20'000};
    const int level = dice.chance(0.6) ? dice.oneOf(LEVELS) : 1010 + dice.below(110);
    const bool isInFirstWorld = dice.chance(0.35);
    return {Value::object({{"mirel_level", level},
                           {"level", isInFirstWorld ? dice.oneOf(FIRST_WORLD_LEVELS) : 1},
                           {"ab_test_mob", dice.chance(0.3) ? "2L" : ""}, // is asked about notifications
                           {"coins", dice.oneOf(COINS_AT_FIRST)}}),
            dice.chance(0.4), isInFirstWorld};
}

/// What the servers may run for a while, and our own seldom do.
void startSales(kit::Servers& servers, int mirelLevel) {
    servers.settings().boosterActions = parseJson(R"([
        {"id": 1, "name": "fire", "sale": 50, "available_count": 2, "timeleft": 600},
        {"id": 101, "name": "amulet", "sale": 30, "available_count": 1, "timeleft": 90000}])");
    servers.settings().coinActions = parseJson(R"([
        {"id": 22, "bonus": 40, "timeleft": 900},
        {"id": 2, "bonus": 10, "booster": 17, "timeleft": 90000}])");
    servers.settings().firstPurchasePack = parseJson(R"({"item_id": 7, "auto_id_": 7, "count": 200, "price": 2.99})");
    const Value offer = Showroom::sampleOffer();
    for (int shown = mirelLevel - LocationList::LEVELS_OFFSET; Value step : offer["steps"].items())
        step.set("count", ++shown);
    servers.settings().offers = Value::list({offer});
    // A run shows one promotion, and the banner goes first.
    if (mirelLevel % 3 == 0)
        servers.settings().banner = Showroom::sampleBanner();
}

void setUp(Cage& cage, Paws& paws) {
    const Player first = drawPlayer(cage.dice);
    cage.hasFirstWorld = first.isInFirstWorld;
    cage.hasMines = first.isInFirstWorld && cage.dice.chance(0.6);
    cage.launch(first.user);
    if (cage.dice.chance(0.4))
        startSales(cage.servers(), first.user["mirel_level"].orElse(1002).toInt());
    cage.diary.note("the player: ", first.user.isObject() ? writeJson(first.user) : "new");
    if (!kit::stepToFirstScreen())
        throw Error("The game does not start");
    if (cage.hasMines && cage.dice.chance(0.6)) {
        Showroom::winMine(5 + cage.dice.below(11));
        Showroom::giveCraftItems({{Showroom::LOGS, 12}, {Showroom::BARK, 3}, {Showroom::STONES, 6}});
    }
    cage.ledger.open();
    cage.pass(1);
    if (first.isLoggedIn) {
        Checkup(cage, paws).run();
        MobileNetworkingManager::connectToSocialWeb();
        for (double ms = 0; ms < LOGIN_MS && MobileNetworkingManager::isSwitching(); ms += 500) {
            paws.getOn(true);
            cage.pass(500);
        }
    }
}

void romp(const Monkey& monkey, Cage& cage) {
    Paws paws(cage);
    Mischief mischief(cage, paws);
    Checkup checkup(cage, paws);
    setUp(cage, paws);
    while (cage.diary.step < monkey.steps && !cage.hasFindings()) {
        ++cage.diary.step;
        if (monkey.sabotage)
            monkey.sabotage(cage.diary.step);
        mischief.step();
        if (cage.diary.step == monkey.steps)
            checkup.runAndCollect();
        else if (cage.dice.chance(1.0 / STEPS_BETWEEN_CHECKUPS))
            cage.dice.chance(0.5) ? checkup.run() : checkup.runAndCollect();
    }
}

} // namespace

Monkey::Report Monkey::play() const {
    Diary diary(diaryLines);
    Cage cage(seed, diary, keepsLog);
    try {
        romp(*this, cage);
    } catch (const std::exception& error) {
        diary.find(Diary::Kind::Error, "thrown: ", error.what());
    }

    Report report{.steps = diary.step, .dialogsSeen = static_cast<int>(cage.dialogsSeen.size())};
    std::ranges::set_difference(cage.dialogsKnown, cage.dialogsSeen, std::back_inserter(report.dialogsNeverSeen));
    for (const auto& [kind, text] : diary.findings) {
        ++(kind == Diary::Kind::Stuck   ? report.stuck
           : kind == Diary::Kind::Error ? report.errors
                                        : report.ledgerFaults);
        report.findings += text + "\n";
    }
    report.diary = (report.stuck > 0 && diaryLines > 0 ? cage.watch().describe() + "\n" : "") + diary.lastLines();
    return report;
}

Value Monkey::Report::toValue() const {
    return Value::object({{"steps", steps},
                          {"stuck", stuck},
                          {"errors", errors},
                          {"ledger_faults", ledgerFaults},
                          {"dialogs_seen", dialogsSeen}});
}

} // namespace game
