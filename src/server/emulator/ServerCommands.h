#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string>

namespace game {

/// The emulator's rules for a level's start, coins, boosters and craft items. Each changes the current save.
struct ServerCommands {
    static constexpr const char* LOG_CH = "[EmulatorGame]";
    /// Of a craft item: as many as one purchase gives, for the price of one.
    static constexpr int DEFAULT_COUNT = -1;

    // These give the `user` of their reply.
    static Value emulateNewGame();
    static Value emulateAddCoins(int count, bool isPaid);

    // These give the whole reply. A refusal is {error}, and has taken nothing.
    static Value emulateBuyBooster(int id, int amount, bool getForFree = false);
    static Value emulateBuyCraftItem(const std::string& id, bool getForFree = false, bool fake = false,
                                     int count = DEFAULT_COUNT);

    /// Adds to the record of that craft item in a save's `resources`, which is made from the catalog when missing.
    static void addResource(Value resources, const Value& id, int count);
};

} // namespace game
