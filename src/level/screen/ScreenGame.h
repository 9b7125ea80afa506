#pragma once

#include "level/screen/Hud.h"
#include "level/screen/ScreenFit.h"
#include "match3/screen/LevelScreen.h"
#include "match3/turn/FruitGame.h"
#include "shell/Screens.h"
#include "ui/dialogs/TesselBaseDialog.h"

namespace game {

class BoosterPanel;
class BossContainer;
class GoalsPanel;
class LevelAvatarBar;
class LevelPacks;
class LevelPauses;
class LevelProgressBar;

/// The screen on which one level is played. It loads the level's packs and its own layout, puts the parts of the HUD
/// on that, and starts the level; from then on it only passes on what the turn tells it. Its rules are those of
/// `LevelScreen`.
class ScreenGame : public TesselBaseDialog, public LevelScreen, public GameScreenFace {
public:
    /// Begins to load. One of the callbacks comes, once: when the level has started, or when it cannot.
    ScreenGame(Ref<LevelParams> level, ScreenTable::Ready onReady, ScreenTable::Ready onFailed);
    ~ScreenGame() override;
    void dispose() override;

    // What it shows.
    /// As it was started with; a restart plays a fresh copy.
    const LevelParams& levelParams() const { return *_level; }
    HudMode mode() const { return _mode; }
    void setMode(HudMode mode);
    /// None on other levels.
    BossContainer* bossContainer() const { return _boss; } ///< nothing here calls it

    // GameScreenFace.
    bool ready() const override { return isConstructed(); }
    bool isLevelWon() const override;
    void exitClickHandler() override;
    void onDeactivate() override;

    // LevelScreen.
    Sprite& view() override { return *this; }
    FruitGame* fruitGame() const override { return _game; }
    bool isCreated() const override { return _isCreated; }
    void reset() override;
    void updateFieldPos() override;
    double fieldScale() const override { return _boardArea.scale; }

    TextField* timeFirstRow() override;
    TextField* timeSecondRow() override;
    void setTimeProgress(int total, int left) override;
    void setProgress(double value) override;
    void updateSprintScore() override;
    void playSpiritSplash() override;

    bool isBossBonusMode() const override { return _mode == MODE_BOSS_BONUS; }
    void setBossBonusMode() override { setMode(MODE_BOSS_BONUS); }
    void bossDamage() override;
    void playBossAttack(std::function<void()> onDone) override;

    void setBoosterTutorial(int boosterId) override;
    void clearBoosterTutorial(int boosterId) override;
    void destroyBoosterGlow() override;

    DisplayObject* getProgressStarActive(int n) override;
    DisplayObject* progressFill() override;
    DisplayObject* limitPanel() override;
    Sprite* getIngridContainer(int n) override;
    DisplayObject* getIngridPanel(int n) override;
    DisplayObject* getIngridBg(int n) override;
    DisplayObject* panelBoss() override { return findNode(Hud::BOSS); }
    DisplayObject* bossFigure() override;
    Sprite* getBossItemContainer(int n) override;
    Sprite* getBoosterItem(int boosterId) override;
    DisplayObject* getApplyButton() override;

private:
    void made() override;
    void load() override;
    void onConstructComplete() override;
    void onResized() override;
    void onDispose() override;
    void showGoal(int n, const GoalSlots::Goal& goal, const GoalSlots::Goal* before) override;
    void showGoalMet(int n) override;

    void arrangeLayout();
    void createPanels();
    void createSettings();
    void startLevel();
    void enterBossMode();
    void showTexts();
    void showScore();

    Ref<LevelParams> _level;
    Ref<FruitGame> _game;
    ScreenTable::Ready _onReady, _onFailed;
    Ref<LevelPacks> _packs;
    Ref<Sprite> _boardLayer = make<Sprite>();
    BoardArea _boardArea;
    HudMode _mode = MODE_DOMINO;
    bool _isCreated = false;

    // None until the layout is built.
    Ref<LevelAvatarBar> _avatarBar;
    Ref<LevelProgressBar> _progressBar;
    Ref<GoalsPanel> _goals;
    Ref<BoosterPanel> _boosterPanel;
    Ref<BossContainer> _boss;
    Ref<LevelPauses> _pauses;
};

} // namespace game
