#pragma once

#include "engine/services/Billing.h"
#include "robot/monkey/Dice.h"
#include "robot/monkey/Ledger.h"

namespace game {

/// The store, which outlasts the program, and knows each machine by itself. It answers as people and stores do: yes,
/// no, with an error, after the game has stopped waiting, or never although it has sold.
class Till {
public:
    Till(Dice& dice, Diary& diary, Household& household, Ledger& ledger)
        : _dice(dice), _diary(diary), _household(household), _ledger(ledger) {}

    /// As the current run's billing service.
    void install();

    /// Otherwise it answers at once, and nothing fails.
    bool isMoody = true;
    std::function<void()> onPricesAsked = [] {};

private:
    class Counter;

    Purchase sell(Claim ware, const std::string& buyer, const std::string& payload);
    bool fails(double share) { return isMoody && _dice.chance(share); }

    Dice& _dice;
    Diary& _diary;
    Household& _household;
    Ledger& _ledger;
    int _orders = 0;
};

} // namespace game
