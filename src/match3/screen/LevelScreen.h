#pragma once

#include "core/Prelude.h"
#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "match3/screen/AimCursor.h"
#include "match3/screen/BoosterControls.h"
#include "match3/screen/GoalSlots.h"
#include "rules/Shape.h"

#include <functional>
#include <vector>

namespace eng {
class DisplayObject;
class Sprite;
class TextField;
} // namespace eng

namespace game {

class Fruit;
class PlayedLevel;

/// The screen around the board, as the turn and the tutorial need it. This class holds the screen's share of the rules,
/// so that the player and the robot play by the same: the goal slots and their flights, the stars, the booster buttons.
/// A derived screen adds the looks, which is all that is virtual here.
///
/// Points are in stage coordinates. Any display object that it hands out may be missing.
class LevelScreen {
public:
    virtual ~LevelScreen();

    // The screen and its parts.
    /// Holds the board, hears every touch on the screen and carries the screen's `GameScreenEvent`s.
    virtual Sprite& view() = 0;
    /// Also after its end, when it has no parts any more. Whoever derives a screen makes it and ends it.
    virtual PlayedLevel* fruitGame() const = 0;
    BoosterControls& boosters() { return _boosters; }
    AimCursor& cursor() { return _cursor; }

    // The start of play.
    /// Until it is, play waits for "constructComplete".
    virtual bool isCreated() const = 0;
    /// All counters and marks go back to their start.
    virtual void reset();
    virtual void updateFieldPos() = 0;
    virtual double fieldScale() const = 0;

    // Leaving.
    void lockBtnExit() { _exitLocked = true; }
    void unlockBtnExit() { _exitLocked = false; }
    bool isExitLocked() const { return _exitLocked; }

    // What the turn is doing.
    /// The player may move.
    bool isActive() const;
    /// A blue or green super waits for its aim.
    bool checkUseSpecialItem() const;
    bool checkUseBooster() const;

    // Moves or seconds.
    /// Shows those that are left of `total`.
    void drawTime(int total, int value, bool isSeconds = false);
    /// The number that is left, and the word for it.
    virtual TextField* timeFirstRow() { return nullptr; }
    virtual TextField* timeSecondRow() { return nullptr; }
    virtual void setTimeProgress(int /*total*/, int /*left*/) {}

    // Progress and stars.
    /// 1 is all goals met; the winner bonus takes it further. While a boss is fought, its health.
    virtual void setProgress(double value);
    /// From then on no more time pieces come.
    bool activeStar1() const { return _activeStar1; }
    /// The points of a domino level.
    int score() const { return _score; }
    void setScore(int score);
    /// They are shown by the next `updateSprintScore`.
    void addScoreUnseen(int points) { _score += points; }
    virtual void updateSprintScore();

    // Goal slots.
    void victoryChange(int type, int count, int need, Shape shape = Shape::None);
    void victoryMark(int type, Shape shape = Shape::None);
    const GoalSlots& goalSlots() const { return _slots; }
    /// The types of the element goals, in slot order.
    const std::vector<int>& fruitTypeList() const { return _slots.fruitTypeList(); }
    /// The slot that takes this type, from 0; -1 when there is none.
    int getContainerIndex(int type, int gradation = 0) const { return _slots.getContainerIndex(type, gradation); }
    /// The centre of that slot; (0, 0) when there is none.
    Point getCoordOfCondition(int type, int gradation = 0, Shape shape = Shape::None);
    /// A spirit has arrived at its slot.
    virtual void playSpiritSplash() {}

    // Flights. With `count` the element or cell effect counts for its goal as it leaves; it is disposed as it lands.
    void flyToGlory(DisplayObject* element, int type, Shape shape = Shape::None, bool count = true);
    void flyToBoss(DisplayObject* element, int type, bool count = true);
    /// The seconds are added when the badge reaches the clock.
    void flyTimeToGlory(Fruit* element, int color, int seconds);
    /// An escaping frog hops to the moves counter; `onArrived` ends its escape.
    void flyFrogToGlory(Fruit* frog, int jumps, std::function<void()> onArrived);
    /// All that is on its way to a slot.
    const std::vector<Ref<DisplayObject>>& flyingFruits() const; ///< nothing here calls it

    // The boss.
    virtual bool isBossBonusMode() const = 0;
    /// The boss is beaten: the bar shows the stars instead of its health.
    virtual void setBossBonusMode() = 0;
    virtual void bossDamage() {}
    /// The boss winds up for its strike; `onDone` comes exactly once.
    virtual void playBossAttack(std::function<void()> onDone);
    bool startPlayAttackBossAnimation = false; ///< its strike runs, which no hit cuts short

    // The booster that the tutorial teaches: its button hides its count, and glows until the booster is chosen.
    virtual void setBoosterTutorial(int /*boosterId*/) {}
    virtual void clearBoosterTutorial(int /*boosterId*/) {}
    virtual void destroyBoosterGlow() {}

    // Places, for flights and for the tutorial's hand. Slots and stars count from 1.
    virtual DisplayObject* getProgressStarActive(int n) = 0;
    virtual DisplayObject* progressFill() = 0;
    /// The counter of moves or seconds with its frame, also on a boss level.
    virtual DisplayObject* limitPanel() = 0;
    /// Where the icon of that goal lies.
    virtual Sprite* getIngridContainer(int n) = 0;
    /// That goal's icon and counter.
    virtual DisplayObject* getIngridPanel(int n) = 0;
    /// What lies behind slot 1, 2 or 3; any other number gives the whole panel.
    virtual DisplayObject* getIngridBg(int n) = 0;
    virtual DisplayObject* panelBoss() = 0;
    /// The boss as the player sees it.
    virtual DisplayObject* bossFigure() = 0;
    /// The place of that goal on the boss panel.
    virtual Sprite* getBossItemContainer(int n) = 0;
    virtual Sprite* getBoosterItem(int /*boosterId*/) { return nullptr; }
    virtual DisplayObject* getApplyButton() { return nullptr; }

protected:
    LevelScreen();

    /// Shows a goal in slot n, from 1. `before` is none when it takes its slot.
    virtual void showGoal(int /*n*/, const GoalSlots::Goal&, const GoalSlots::Goal* /*before*/) {}
    virtual void showGoalMet(int /*n*/) {}

private:
    Point limitCenter();

    BoosterControls _boosters{*this};
    AimCursor _cursor{*this};
    GoalSlots _slots;
    int _score = 0;
    bool _activeStar1 = false;
    bool _exitLocked = false;
};

} // namespace game
