#pragma once

#include "core/Prelude.h"
#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "rules/Shape.h"

#include <optional>
#include <string>

namespace eng {
class DisplayObject;
}

namespace game {

class Fruit;
class FruitField;
class LateTasks;
class LevelParams;
class LevelScreen;
class LoseCondition;
class TaskManager;
class VictoryCondition;

/// The level in play, as every task, element and animation sees it: its parts, its marks, and what they may ask of its
/// controller, which is `FruitGame`.
class PlayedLevel : public Object {
public:
    void made() override;
    /// None between levels.
    static PlayedLevel* instance();

    // The parts of the level; none before the start and after the clean-up.
    LevelScreen* panel() const { return _screen; }
    LevelParams* levelParams() const { return _params; }
    FruitField* field() const { return _field; }
    TaskManager* taskManager() const { return _taskManager; }
    LateTasks* lateTasks() const { return _lateTasks; }
    LoseCondition* loseCondition() const { return _loseCondition; }
    VictoryCondition* victoryCondition() const { return _victoryCondition; }

    // What kind of level it is.
    bool isBossGame() const { return _isBossGame; }
    bool isDominoLevel() const;
    bool isGameTypeTime() const;

    // Where it stands.
    bool isGameWin() const { return _isGameWin; }
    bool isWinnerBonus() const { return _isWinnerBonus; }
    bool isGameLose() const { return _isGameLose; }
    void setGameLose(bool lost) { _isGameLose = lost; }

    // The score.
    /// Goal units credited beside the goals' own counters.
    int bonusSuperScore() const { return _bonusSuperScore; }
    virtual void setBonusSuperScore(int score) = 0;
    virtual void updateScores() = 0;

    // Its end. Whatever may have met the last goal calls `checkVictory`.
    virtual void checkVictory() = 0;
    virtual void gameLose() = 0;
    /// Reports the loss, once a play, and opens no dialog. The play is over then: never call it before an offer to go
    /// on.
    virtual void sendGameLose() = 0;
    virtual void restartLevel() = 0;

    // Holding the turn, for dialogs and boosters.
    virtual void stop() = 0;
    /// With `resetEnd` a level that was lost goes on.
    virtual void resume(bool resetEnd = false) = 0;
    /// Ends the aiming of a booster; -1 is the one chosen last.
    virtual void cancelBooster(int boosterId = -1) = 0;

    // What the board asks of the rooms above it.
    /// Sends an element or a cell effect to its goal, or against the boss. With `count` it counts as it leaves.
    virtual void flyToGoal(DisplayObject& flyer, int type, Shape shape = Shape::None, bool count = true) = 0;
    /// On the stage; none when the screen has no place for that goal.
    virtual std::optional<Point> placeOfGoal(int type) const = 0;
    /// Elements of this type that are on their way to their goal.
    virtual int countInFlight(int type) const = 0;
    /// One unit of what has flown to its goal by itself.
    virtual void countLanded(int type) = 0;
    virtual bool hasFirstStar() const = 0;
    /// Queues the element's removal ahead of all else.
    virtual void removeFirst(Fruit& element, int initiatorType, int boosterId) = 0;

    // Marks that tasks, the screen and the continue offer share.
    bool wasSwap = false;                ///< a real move was made in this turn: obstacles and creatures act only then
    bool hasFirstMove = false;           ///< from then on a reshuffle may move what the level's author placed
    bool hasTutorLaunchedIfNeed = false; ///< the player's wait does not begin before
    std::string currentPlaySoundLine;    ///< the last of the rising match sounds in this turn
    int damageToBossByStep = 0;          ///< hits on the boss in this turn
    int stepsBossNoDamage = 0;           ///< turns in a row without one
    int nextBossLevel = 0;               ///< the boss does not strike before this move

protected:
    /// The screen outlives the level.
    explicit PlayedLevel(LevelScreen& screen) : _screen(&screen) {}
    /// From now on there is no level in play, unless another has taken this one's place.
    void resign();

    LevelScreen* _screen;
    Ref<LevelParams> _params;
    Ref<FruitField> _field;
    Ref<TaskManager> _taskManager;
    Ref<LateTasks> _lateTasks;
    Ref<LoseCondition> _loseCondition;
    Ref<VictoryCondition> _victoryCondition;

    int _bonusSuperScore = 0;
    bool _isBossGame = false;
    bool _isGameWin = false;
    bool _isGameLose = false;
    bool _isWinnerBonus = false;
};

} // namespace game
