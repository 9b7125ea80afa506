#pragma once

#include "robot/journey/Traveller.h"
#include "robot/monkey/Cage.h"
#include "rules/Slot.h"

namespace game {

/// All that the monkey does to the screen and the keys. It lets no time pass, but within a gesture.
class Paws {
public:
    explicit Paws(Cage& cage) : _cage(cage), _traveller(cage.dice.below(1 << 30)) {}

    // Without a plan.
    /// Of those in reach, rather one that it has seldom tapped. False when there is none.
    bool tapButton();
    void doubleTap();
    /// Two buttons at once.
    void tapWithTwoFingers();
    void tapAnywhere();
    /// On a button of the map's HUD that lets it through, as a locked one may. False when there is none.
    bool tapThroughHud();
    void drag();
    /// Over a button, without leaving it.
    void rub();
    /// From a piece over the neighbour that it is to be swapped with, and often far beyond.
    void flick(Slot piece, Slot neighbour);
    /// Until the next `lift`.
    void hold();
    void lift();
    void pressBack();

    // With a plan; each does the next thing towards it.
    /// Into the next level, and through it.
    void getOn(bool wantsToWin);
    /// Out of dialogs, levels and mines.
    void goToMap();
    /// False when no touch gets to it.
    bool tap(DisplayObject* node);

    /// Whether a touch gets to anything that listens.
    bool hasButton();

private:
    DisplayObject* findButton(DisplayObject& root);
    DisplayObject* chooseButton();
    Point aim();
    void tapAt(Point place);
    bool answerCard(double yesShare);
    void leave(TesselBaseDialog& dialog);
    void followMapTutorial();

    Cage& _cage;
    Traveller _traveller;
    std::map<std::string, int> _taps; ///< by scene and button
};

} // namespace game
