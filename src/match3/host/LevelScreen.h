#pragma once

#include "core/Prelude.h"
#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "rules/Shape.h"
#include "rules/Slot.h"

#include <functional>
#include <vector>

namespace eng {
class DisplayObject;
class Sprite;
class TextField;
} // namespace eng

namespace game {

class FieldCursor;
class Fruit;

/// The screen around the board, as the turn needs it: counters, goal slots, booster buttons, the cursor, the boss.
/// Points are in stage coordinates. Any display object that it hands out may be missing.
class LevelScreen {
public:
    virtual ~LevelScreen() = default;

    // The screen itself.
    /// Holds the board, hears every touch on the screen and carries the screen's `GameScreenEvent`s.
    virtual Sprite& view() = 0;
    /// Until it is, play waits for "constructComplete".
    virtual bool isCreated() const = 0;
    /// Play begins: all counters and marks go back to their start.
    virtual void reset() = 0;
    virtual void updateFieldPos() = 0;
    virtual double fieldScale() const = 0;
    /// Sets up the level's tutorial, then `hasTutorLaunchedIfNeed` of the controller.
    virtual void checkHelper() = 0;
    virtual void lockBtnExit() = 0;
    virtual void unlockBtnExit() = 0;
    /// Whether the first win of this boss level opens the next location.
    virtual bool firstGame() const = 0;

    // Moves or seconds.
    /// The number that is left, and the word for it.
    virtual TextField* timeFirstRow() = 0;
    virtual TextField* timeSecondRow() = 0;
    virtual void setTimeProgress(int total, int left) = 0;
    /// Pauses the clock of a level against time until the dialogs have closed.
    virtual void stopTimer() = 0;
    virtual void setFreezTimer(bool frozen) = 0;
    virtual void setWitchAnimationSpell() = 0;
    virtual void setWasUsedWitchBooster(bool used) = 0;

    // Progress and stars.
    /// 1 is all goals met; the winner bonus takes it further.
    virtual void setProgress(double value) = 0;
    virtual void updateProgressHints() = 0;
    virtual void updateStarHints() = 0;
    virtual bool activeStar1() const = 0;
    virtual DisplayObject* getProgressStarActive(int n) = 0;
    virtual DisplayObject* progressFill() = 0;
    /// The points of a domino level.
    virtual int score() const = 0;
    virtual void setScore(int score) = 0;

    // Goal slots.
    virtual void victoryChange(int type, int count, int need, Shape shape = Shape::None) = 0;
    virtual void victoryMark(int type, Shape shape = Shape::None) = 0;
    /// The types of the element goals, in slot order.
    virtual const std::vector<int>& fruitTypeList() const = 0;
    /// The slot that takes this type, from 0; -1 when there is none.
    virtual int getContainerIndex(int type, int gradation = 0) const = 0;
    /// The centre of that slot; (0, 0) when there is none.
    virtual Point getCoordOfCondition(int type, int gradation = 0, Shape shape = Shape::None) = 0;
    /// A spirit has arrived at its slot.
    virtual void playSpiritSplash() = 0;

    // Flights. With `count` the element or cell effect counts for its goal as it leaves; it is disposed as it lands.
    virtual void flyToGlory(DisplayObject* element, int type, Shape shape = Shape::None, bool count = true) = 0;
    virtual void flyToBoss(DisplayObject* element, int type, bool count = true) = 0;
    /// The seconds are added when the badge reaches the clock.
    virtual void flyTimeToGlory(Fruit* element, int color, int seconds) = 0;
    /// An escaping frog hops to the moves counter; `onArrived` ends its escape.
    virtual void flyFrogToGlory(Fruit* frog, int jumps, std::function<void()> onArrived) = 0;
    /// All that is on its way to a slot.
    virtual const std::vector<Ref<DisplayObject>>& flyingFruits() const = 0;

    // The boss.
    virtual bool isBossBonusMode() const = 0;
    /// The boss is beaten: the bar shows the stars instead of its health.
    virtual void setBossBonusMode() = 0;
    virtual DisplayObject* panelBoss() = 0;
    virtual DisplayObject* bossFigure() = 0;
    /// The place of goal n, from 1, on the boss panel.
    virtual Sprite* getBossItemContainer(int n) = 0;
    virtual void bossDamage() = 0;
    /// The boss winds up for its strike; `onDone` comes exactly once.
    virtual void playBossAttack(std::function<void()> onDone) = 0;
    virtual void setNeedStartFlyToBossAnimation(bool flying) = 0;
    virtual void setStartPlayAttackBossAnimation(bool attacking) = 0;

    // Booster buttons.
    virtual void lockBoosters() = 0;
    virtual void unlockBoosters() = 0;
    /// That button takes no touch until the next `updateBoosters`.
    virtual void lockBoosterItemByWaiting(int boosterId) = 0;
    /// Shows the stock anew, of one booster or of all.
    virtual void updateBoosters(int boosterId = -1) = 0;
    virtual Sprite* getBoosterItem(int boosterId) = 0;
    virtual void destroyBoosterGlow() = 0;
    virtual void setWantUseBoosterID(int boosterId) = 0;

    // The panel on which an aimed booster is applied or cancelled.
    /// Shows it without its apply button; with `keepCancelHidden` the cancel button stays as it is.
    virtual void showPanelApply(bool keepCancelHidden = false) = 0;
    virtual void showApplyButton() = 0;
    virtual void hideCancelButton() = 0;
    virtual bool isPanelApplyVisible() const = 0;
    /// As if the player had pressed the cancel button.
    virtual void onBoosterCancelHandler() = 0;

    // The aiming cursor of boosters and supers. There is one at a time.
    virtual void addCursor(int boosterId) = 0;
    virtual void addFruitCursor(int type) = 0;
    virtual FieldCursor* getCursor() = 0;
    virtual void setCursorAlpha(double alpha) = 0;
    /// Glides to the centre of the cell under the point, or to the point when there is none.
    virtual void changeCursor(Point point) = 0;
    virtual void setCursorPos(Slot slot) = 0;
    virtual void removeCursor() = 0;
};

} // namespace game
