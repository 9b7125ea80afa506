#pragma once

#include "robot/monkey/Paws.h"

#include <span>

namespace game {

/// The monkey's steps. For a while it is in one mood, which steers its paws; at any moment the world may strike.
class Mischief {
public:
    Mischief(Cage& cage, Paws& paws) : _cage(cage), _dice(cage.dice), _paws(paws) {}

    /// Does one thing, and lets a moment pass.
    void step();

private:
    enum class Mood { Winning, Losing, Browsing, Clumsy, Wild };
    struct Deed {
        double weight;
        void (*act)(Mischief&);
    };

    void followMood();
    void doOneOf(std::span<const Deed> deeds);
    void fumble();
    void fidget();
    void flickPiece();
    void strike();
    void pursue();
    void goToFirstWorld();
    void leaveTooEarly();

    // The world.
    void goToBackground();
    void letHoursPass();
    void turnClock();
    void cutNetwork();
    void breakServer();
    void slowDown();
    void mend();
    void switchNetwork();
    void demandUpdate();
    void kill();
    void killAtWrite();
    void closeForHours();
    void changeMachine();
    void fillDisk();

    Cage& _cage;
    Dice& _dice;
    Paws& _paws;
    Mood _mood = Mood::Browsing;
    int _moodSteps = 0; ///< that are left
};

} // namespace game
