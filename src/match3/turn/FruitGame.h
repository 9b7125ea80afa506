#pragma once

#include "core/Prelude.h"
#include "match3/play/PlayedLevel.h"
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
class Slot;
struct DoorEntry;
struct ElementEntry;
struct IceEntry;
struct LevelReport;

/// The controller of the running level. The level screen makes one and starts it. It has the board built, queues the
/// turn cycle, keeps the score and leads to the level's end (FruitGameEnd.cpp).
class FruitGame : public PlayedLevel, public RunningLevel {
public:
    /// Becomes the current instance. The screen outlives its controller.
    explicit FruitGame(LevelScreen& screen);
    void made() override;
    static FruitGame* instance();

    // The life of a level.
    /// Builds the board in `container` and starts play. Throws without a level description.
    void startLevel(Ref<LevelParams> params, Sprite* container, bool isRestart = false);
    void restartLevel() override;
    /// Called at the end of a restart.
    void setRestartCallback(std::function<void()> callback) { _restartCallback = std::move(callback); }
    /// Ends the level and gives up being the current instance.
    void destroy();

    // Holding the turn, for dialogs and boosters.
    void stop() override;
    void resume(bool resetEnd = false) override;
    void skipStep();
    enum class ClockHold { Dialog, Tutorial, Win };
    /// The clock of a level against time stands while anybody holds it, also across a restart; a win holds it to the
    /// level's end.
    void holdClock(ClockHold reason, bool hold);
    /// The application goes to the background.
    void pause();
    void playMusic();

    // Dialogs. The screen calls these itself, for every dialog: whoever opens one has nothing to stop.
    /// One is on its way: the clock stands.
    void stopTimer();
    /// The turn stands, too. Cancels a booster that is being aimed.
    void onShowPopup();
    /// The last one begins to leave. A lost level stays as it is.
    void onHidePopup();
    /// The last one has closed.
    void startTimer();

    // What kind of level it is.
    int levelNumber() const;
    std::string type() const;
    int skin() const;

    /// Whether its first win opens the next location: it is the boss of one.
    bool firstGame() const { return _firstGame; } ///< nothing here calls it
    /// Sets up the tutorial of a level that is met for the first time, then `hasTutorLaunchedIfNeed`.
    void checkHelper();

    // New elements, drawn by the level's chances. Whoever drops one disposes it.
    Ref<Fruit> randomFruit(bool noAmulets = false) const;
    Ref<Fruit> randomStampFruit(bool noAmulets = false) const;

    // The settings that the level's author gave a slot, or none.
    const ElementEntry* getElementConfigAt(Slot slot) const; ///< nothing here calls it
    const DoorEntry* getDoorConfigAt(Slot slot) const;       ///< nothing here calls it
    const IceEntry* getIceConfigAt(Slot slot) const;         ///< nothing here calls it

    // Boosters.
    void cancelBooster(int boosterId = -1) override;
    /// The first win of this level gives three of this booster.
    void queueWinAddBooster(int boosterId) { _winBooster = boosterId; }
    void addEventPanel();
    void removeEventPanel();

    // The score: the goals' progress in percent.
    int countPercent() const;
    int calcScores() const;
    /// What the level is recorded with: the points of a domino level, the percent of any other.
    int levelScore() const;
    void setBonusSuperScore(int score) override;
    void updateScores() override;

    // What the board asks (FruitGameBoard.cpp).
    void flyToGoal(DisplayObject& flyer, int type, Shape shape = Shape::None, bool count = true) override;
    std::optional<Point> placeOfGoal(int type) const override;
    int countInFlight(int type) const override;
    void countLanded(int type) override;
    bool hasFirstStar() const override;
    void removeFirst(Fruit& element, int initiatorType, int boosterId) override;

    // Winning: a goal calls `checkVictory`, the winner bonus the other two.
    void checkVictory() override;
    void runWinnerBonus();
    void startWinnerBonus();
    void gameWin();

    // Losing and leaving.
    void gameLose() override;
    void sendGameLose() override;
    /// The player gives up.
    void exitGame();
    /// Leaves for the map, which destroys this controller.
    void quit();
    /// The result is recorded.
    bool isOver() const { return _isOver; }

    // Marks of the continue offer.
    bool videoShown = false;
    bool isAskedFriend = false;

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

    Ref<BoosterChoice> _boosters;
    std::function<void()> _restartCallback;

    std::set<ClockHold> _clockHolds;
    int _winBooster = 0;
    bool _hasTutorial = false;
    bool _firstGame = false;
    bool _isOver = false;            ///< the result is recorded; nothing that still flies can change it
    bool _resultReceived = true;     ///< the saves have answered the win
    bool _nextStepPending = false;   ///< the win banner has ended and waits for that answer
    bool _lossReportPending = false; ///< the next `quit` tells the map of the loss
};

} // namespace game
