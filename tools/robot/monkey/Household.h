#pragma once

#include "engine/services/Billing.h"
#include "robot/monkey/Dice.h"

#include <array>
#include <string>
#include <vector>

namespace game {

/// The people who play, and the machines on which they do. All share them: each may log in on any machine, and whoever
/// plays without a login is that machine's guest. One machine runs at a time.
class Household {
public:
    static constexpr const char* GUEST = "guest";
    static constexpr std::array PERSONS = {"7000", "8000", "9000"}; ///< by their ids on the social network

    struct Machine {
        std::string name;
        std::string person = PERSONS.front(); ///< who is, or was last, logged in
        bool isLoggedIn = false;
        double clockErrorMs = 0; ///< its time minus the true one
        bool wasClockTurned = false;
        std::int64_t clockSec = 0;             ///< the game's own, when it was last seen
        std::vector<eng::Purchase> unconsumed; ///< what its store has sold, and the game has not finished
    };

    const Machine& machine() const { return _machines[_place]; }
    Machine& machine() { return _machines[_place]; }
    const auto& machines() const { return _machines; }
    void changeMachine(Dice& dice) {
        _place = (_place + 1 + dice.below(std::ssize(_machines) - 1)) % std::ssize(_machines);
    }

    /// Whose save the game plays on: `GUEST`, or a person's id.
    std::string player() const;
    /// After a logout another person may be the next to log in.
    void changePerson(Dice& dice);

    /// As the current run's social network.
    void install();

private:
    class Login;

    std::array<Machine, 3> _machines = {{{.name = "a"}, {.name = "b"}, {.name = "c"}}};
    std::ptrdiff_t _place = 0;
};

} // namespace game
