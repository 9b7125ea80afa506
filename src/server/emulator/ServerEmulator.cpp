#include "server/emulator/ServerEmulator.h"

#include "core/log/Log.h"
#include "engine/formats/Json.h"
#include "engine/formats/Numbers.h"
#include "player/saves/Saves.h"
#include "server/WheelOfFortune.h"
#include "server/emulator/ServerCommands.h"
#include "state/ServerClock.h"

#include <algorithm>

namespace game {
namespace {

struct Command {
    std::string_view act;
    Value (*run)(const Value& params); ///< gives the reply
};

Value only(const char* field, const Value& value) {
    return Value::object({{field, value}});
}

Value buy(const Value& params) {
    const bool getForFree = params["getForFree"].truthy();
    if (!params["craft"].truthy())
        return ServerCommands::emulateBuyBooster(params["id"].toInt(), params["amount"].toInt(), getForFree);
    const int count = params["countItem"].toInt();
    return ServerCommands::emulateBuyCraftItem(params["id"].toText(), getForFree, params["fake"].truthy(),
                                               count > 0 ? count : ServerCommands::DEFAULT_COUNT);
}

Value addCoins(const Value& params) {
    return only("user", ServerCommands::emulateAddCoins(params["coins"].toInt(), params["user"]["is_paid"].truthy()));
}

Value rollMine(const Value& params) {
    return only("rolled", WheelOfFortune::rollMineWheel(params["mine_id"].toText(), params["stars_count"].toInt()));
}

constexpr Command COMMANDS[] = {
    {"new_game", [](const Value&) { return only("user", ServerCommands::emulateNewGame()); }},
    {"addCoins", addCoins},
    {"buy_booster", buy},
    {"buy_level_booster", buy},
    {"buy_item", buy},
    {"wheel", [](const Value&) { return only("roll_prizes", WheelOfFortune::rollWheel()); }},
    {"wheel_mine", rollMine},
};

} // namespace

Promise<std::string> ServerEmulator::load(const Value& envelope) {
    const Deferred<std::string> result;
    const std::string act = envelope["act"].toText();
    const auto command = std::ranges::find(COMMANDS, act, &Command::act);
    if (command == std::end(COMMANDS)) {
        result.reject("No Action In Params");
        return result.promise();
    }
    try {
        const Saves::Together together;
        const std::int64_t start = ServerClock::getUnixTime();
        Value reply = command->run(envelope);
        const std::int64_t end = ServerClock::getUnixTime();
        reply.set("act", act).set("timestamp", end).set("__REQUEST_TIME__", fixed(end - start, 5));
        result.resolve(writeJson(reply));
    } catch (const std::exception& error) {
        Log::e("[ServerEmulator]", "Error Internal", error);
        result.reject(error.what());
    }
    return result.promise();
}

Value ServerEmulator::atDelivery(Value reply) {
    const Value save = Saves::load("", false);
    for (const std::string& field : reply["user"].keys())
        reply["user"].set(field, save["user"][field]);
    for (const char* list : {"user_boosters", "resources"})
        if (reply.has(list))
            reply.set(list, save[list].orElse(Value::list()));
    reply.remove("timestamp");
    return reply;
}

} // namespace game
