#pragma once

#include "engine/display/Sprite.h"
#include "match3/host/GoalSlots.h"
#include "match3/host/LevelScreen.h"

#include <array>
#include <set>

namespace game {

class FruitGame;
class LevelParams;

/// A level screen that shows nothing but the board. It carries the screen's share of the rules (goals count as they
/// fly, the booster panel, the score of domino levels) and has an empty box wherever the real one has a counter or a
/// button, so that flights and effects find their places. A derived screen fills the boxes and watches `changed`.
class StandInScreen : public Sprite, public LevelScreen {
public:
    static constexpr std::array<int, 4> BOOSTERS = {BOOSTER_FIREBALL, BOOSTER_FROZEN, BOOSTER_LIGHTING,
                                                    BOOSTER_TORNADO};
    static constexpr int STARS = 3;

    /// What the screen would show.
    struct Shown {
        GoalSlots slots;
        double progress = 0;
        int limitTotal = 0;
        int limitLeft = 0;
        int score = 0;
        bool bossBonusMode = false;
        bool exitLocked = false;
        bool boostersLocked = false;
        std::set<int> waitingBoosters; ///< whose buttons are dead until the next refresh
        int wantedBooster = NO_BOOSTER;
        bool panelVisible = false;
        bool applyVisible = false;
        bool cancelVisible = false;
    };

    /// The places of its counters and buttons. Each has its origin at its top-left corner.
    struct Boxes {
        Ref<Sprite> clock, progress, boss;
        std::array<Ref<Sprite>, GoalSlots::MAX_INGRID_COUNT> goals;
        std::array<Ref<Sprite>, STARS> stars;
        std::array<Ref<Sprite>, BOOSTERS.size()> boosters;
    };

    void made() override;
    /// Ends the level.
    void dispose() override;
    /// Once, on the stage.
    void start(Ref<LevelParams> level);
    FruitGame* fruitGame() const { return _game; }
    const Shown& shown() const { return _shown; }

    // What the buttons do; each is refused when the player could not press it.
    void pressBooster(int boosterId);
    void pressApply();
    void pressCancel();

    // LevelScreen.
    Sprite& view() override { return *this; }
    bool isCreated() const override { return true; }
    void reset() override;
    void updateFieldPos() override;
    double fieldScale() const override;
    void checkHelper() override;
    void lockBtnExit() override { set(_shown.exitLocked, true); }
    void unlockBtnExit() override { set(_shown.exitLocked, false); }
    bool firstGame() const override { return _firstGame; }

    TextField* timeFirstRow() override { return nullptr; }
    TextField* timeSecondRow() override { return nullptr; }
    void setTimeProgress(int total, int left) override;
    void stopTimer() override;
    void setFreezTimer(bool) override {}
    void setWitchAnimationSpell() override {}
    void setWasUsedWitchBooster(bool) override {}

    void setProgress(double value) override { set(_shown.progress, value); }
    void updateProgressHints() override {}
    void updateStarHints() override {}
    bool activeStar1() const override { return starsShown() > 0; }
    DisplayObject* getProgressStarActive(int n) override { return _boxes.stars.at(n - 1); }
    DisplayObject* progressFill() override { return _boxes.progress; }
    int score() const override { return _shown.score; }
    void setScore(int score) override;

    void victoryChange(int type, int count, int need, Shape shape) override;
    void victoryMark(int type, Shape shape) override;
    const std::vector<int>& fruitTypeList() const override { return _shown.slots.fruitTypeList(); }
    int getContainerIndex(int type, int gradation) const override;
    Point getCoordOfCondition(int type, int gradation, Shape shape) override;
    void playSpiritSplash() override {}

    void flyToGlory(DisplayObject* element, int type, Shape shape, bool count) override;
    void flyToBoss(DisplayObject* element, int type, bool count) override;
    void flyTimeToGlory(Fruit* element, int color, int seconds) override;
    void flyFrogToGlory(Fruit* frog, int jumps, std::function<void()> onArrived) override;
    const std::vector<Ref<DisplayObject>>& flyingFruits() const override;

    bool isBossBonusMode() const override { return _shown.bossBonusMode; }
    void setBossBonusMode() override { set(_shown.bossBonusMode, true); }
    DisplayObject* panelBoss() override { return _boxes.boss; }
    DisplayObject* bossFigure() override { return _boxes.boss; }
    Sprite* getBossItemContainer(int n) override { return goalBox(n - 1); }
    void bossDamage() override {}
    void playBossAttack(std::function<void()> onDone) override;
    void setNeedStartFlyToBossAnimation(bool) override {}
    void setStartPlayAttackBossAnimation(bool) override {}

    void lockBoosters() override { set(_shown.boostersLocked, true); }
    void unlockBoosters() override { set(_shown.boostersLocked, false); }
    void lockBoosterItemByWaiting(int boosterId) override { _shown.waitingBoosters.insert(boosterId); }
    void updateBoosters(int boosterId) override;
    Sprite* getBoosterItem(int boosterId) override;
    void destroyBoosterGlow() override {}
    void setWantUseBoosterID(int boosterId) override;

    void showPanelApply(bool keepCancelHidden) override;
    void showApplyButton() override { set(_shown.applyVisible, true); }
    void hideCancelButton() override { set(_shown.cancelVisible, false); }
    bool isPanelApplyVisible() const override { return _shown.panelVisible; }
    void onBoosterCancelHandler() override;

    void addCursor(int boosterId) override;
    void addFruitCursor(int type) override;
    FieldCursor* getCursor() override { return _cursor; }
    void setCursorAlpha(double alpha) override;
    void changeCursor(Point point) override;
    void setCursorPos(Slot slot) override;
    void removeCursor() override;

protected:
    /// Something in `shown()` is different.
    virtual void changed() {}
    int starsShown() const;
    /// From 0; none beyond the last.
    Sprite* goalBox(int index) const;

    Ref<Sprite> _backLayer, _boardLayer, _frontLayer;
    Boxes _boxes;

private:
    template <class T>
    void set(T& part, T value) {
        if (std::exchange(part, value) != value)
            changed();
    }
    Ref<Sprite> addBox(Rect place);

    Ref<FruitGame> _game;
    Ref<FieldCursor> _cursor;
    Shown _shown;
    bool _firstGame = false;
};

} // namespace game
