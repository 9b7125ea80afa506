#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"
#include "ui/RunningLevel.h"

#include <functional>
#include <set>
#include <string>

namespace eng {
class DisplayObject;
class Sprite;
} // namespace eng

namespace game {

class BoosterChoice;
class Fruit;
class FruitField;
class LateTasks;
class LevelParams;
class LevelScreen;
class LoseCondition;
class Slot;
class TaskManager;
class VictoryCondition;
struct DoorEntry;
struct ElementEntry;
struct IceEntry;
struct LevelReport;

/// The controller of the running level. The level screen makes one and starts it; from then on every task, element and
/// animation reaches the level through `instance()`. It has the board built, queues the turn cycle, keeps the score
/// and leads to the level's end (FruitGameEnd.cpp).
class FruitGame : public Object, public RunningLevel {
public:
    /// Becomes the current instance. The screen outlives its controller.
    explicit FruitGame(LevelScreen& screen);
    void made() override;
    static FruitGame* instance();

    // The life of a level.
    /// Builds the board in `container` and starts play. Throws without a level description.
    void startLevel(Ref<LevelParams> params, Sprite* container, bool isRestart = false);
    void restartLevel();
    /// Called at the end of a restart.
    void setRestartCallback(std::function<void()> callback) { _restartCallback = std::move(callback); }
    /// Ends the level and gives up being the current instance.
    void destroy();

    // Holding the turn, for dialogs and boosters.
    void stop();
    /// With `resetEnd` a level that was lost goes on.
    void resume(bool resetEnd = false);
    void skipStep();
    enum class ClockHold { Dialog, Tutorial };
    /// The clock of a level against time stands while anybody holds it, also across a restart.
    void holdClock(ClockHold reason, bool hold);
    /// The application goes to the background.
    void pause();
    void playMusic();

    // The parts of the level; none before the start and after the clean-up.
    LevelScreen* panel() const { return _screen; }
    LevelParams* levelParams() const { return _params; }
    FruitField* field() const { return _field; }
    TaskManager* taskManager() const { return _taskManager; }
    LateTasks* lateTasks() const { return _lateTasks; }
    LoseCondition* loseCondition() const { return _loseCondition; }
    VictoryCondition* victoryCondition() const { return _victoryCondition; }

    // What kind of level it is.
    int levelNumber() const;
    std::string type() const;
    int skin() const;
    bool isBossGame() const { return _isBossGame; }
    void setBossGame(bool boss) { _isBossGame = boss; }
    bool isDominoLevel() const;
    bool isGameTypeTime() const;

    // New elements, drawn by the level's chances. Whoever drops one disposes it.
    Ref<Fruit> randomFruit(bool noAmulets = false) const;
    Ref<Fruit> randomStampFruit(bool noAmulets = false) const;

    // The settings that the level's author gave a slot, or none.
    const ElementEntry* getElementConfigAt(Slot slot) const;
    const DoorEntry* getDoorConfigAt(Slot slot) const;
    const IceEntry* getIceConfigAt(Slot slot) const;

    // Boosters.
    /// Ends the aiming of a booster; -1 is the one chosen last.
    void cancelBooster(int boosterId = -1);
    /// The first win of this level gives three of this booster.
    void queueWinAddBooster(int boosterId) { _winBooster = boosterId; }
    void addEventPanel();
    void removeEventPanel();

    // The score: the goals' progress in percent.
    int countPercent() const;
    int calcScores() const;
    /// What the level is recorded with: the points of a domino level, the percent of any other.
    int levelScore() const;
    /// Goal units credited beside the goals' own counters.
    int bonusSuperScore() const { return _bonusSuperScore; }
    void setBonusSuperScore(int score);
    void updateScores();
    /// Shows the moves or seconds that are left of `total`.
    void drawTime(int total, int value, bool isSeconds = false);

    // Winning: a goal calls `checkVictory`, the winner bonus the other two.
    void checkVictory();
    void runWinnerBonus();
    void startWinnerBonus();
    void gameWin();
    bool isGameWin() const { return _isGameWin; }
    bool isWinnerBonus() const { return _isWinnerBonus; }

    // Losing and leaving.
    void gameLose();
    /// Reports the loss, once a play, and opens no dialog. The play is over then: never call it before an offer to go
    /// on.
    void sendGameLose();
    /// The player gives up.
    void exitGame();
    /// Leaves for the map, which destroys this controller.
    void quit();
    /// The result is recorded.
    bool isOver() const { return _isOver; }
    bool isGameLose() const { return _isGameLose; }
    void setGameLose(bool lost) { _isGameLose = lost; }

    // Marks that tasks, the screen and the continue offer share.
    bool hasTutorLaunchedIfNeed = false; ///< the player's wait does not begin before
    bool hasFirstMove = false;           ///< from then on a reshuffle may move what the level's author placed
    bool videoShown = false;
    bool isAskedFriend = false;
    std::string currentPlaySoundLine; ///< the last of the rising match sounds in this turn
    int damageToBossByStep = 0;       ///< hits on the boss in this turn
    int stepsBossNoDamage = 0;        ///< turns in a row without one
    int nextBossLevel = 0;            ///< the boss does not strike before this move

private:
    static constexpr const char* LOG_CH = "[FruitGame]";
    static constexpr const char* WINNER_BONUS_LOCK = "WinnerBonus"; ///< keeps the device awake

    void scaleCells(double scale) override;
    void buildBoard(Sprite* container);
    void createGoals();
    void onGuiCreate();
    void clean();
    void secureWin();
    void recordWin();
    void showBanner(DisplayObject& banner);
    void showWinBanner();
    void gameWinNextStep();
    void endLostGame(int score, std::function<void()> onDone);
    LevelReport report() const;

    LevelScreen* _screen;
    Ref<LevelParams> _params;
    Ref<FruitField> _field;
    Ref<TaskManager> _taskManager;
    Ref<LateTasks> _lateTasks;
    Ref<LoseCondition> _loseCondition;
    Ref<VictoryCondition> _victoryCondition;
    Ref<BoosterChoice> _boosters;
    std::function<void()> _restartCallback;

    std::set<ClockHold> _clockHolds;
    int _bonusSuperScore = 0;
    int _winBooster = 0;
    bool _isBossGame = false;
    bool _hasTutorial = false;
    bool _isGameWin = false;
    bool _isGameLose = false;
    bool _isWinnerBonus = false;
    bool _isOver = false;            ///< the result is recorded; nothing that still flies can change it
    bool _resultReceived = true;     ///< the saves have answered the win
    bool _nextStepPending = false;   ///< the win banner has ended and waits for that answer
    bool _lossReportPending = false; ///< the next `quit` tells the map of the loss
};

} // namespace game
