#pragma once

#include "engine/base/Object.h"
#include "player/catalog/LocationList.h"
#include "rules/LevelRecords.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace game {

/// One level as its entry in the level file describes it. A description serves one game, which may change its limits,
/// so every start reads the entry anew. Level files are downloaded; what is unsound in an entry is logged and left out.
class LevelParams : public Object {
public:
    static constexpr int MAX_GOALS = 5;

    /// The entry is an object, or a JSON text that holds one.
    LevelParams(int levelNumber, const Value& entry);

    // The level file: an object of entries by level number. A missing level is played, and recorded, as level 2.
    static void setLevelFile(Value levels);
    static Value levelFile();
    static Ref<LevelParams> getLevelById(int levelNumber);
    static Ref<LevelParams> getTestLevel(); ///< nothing here calls it
    /// What the server said about a level when it was last started.
    static void addLevelData(int levelNumber, Value data);
    static Value getLevelData(int levelNumber);

    // Its kind.
    int id() const { return levelNumber; }
    bool isMineLevel() const { return levelNumber >= LocationList::MINE_RANK; }
    /// The mine of a mine level.
    int mineId() const { return levelNumber / LocationList::MINE_RANK; }
    /// As the player reads it: from 1 in either world and in each mine.
    int shownNumber() const { return shownNumber(levelNumber); }
    static int shownNumber(int level);
    bool isDominoLevel() const { return gameType == LevelType::GAME_TYPE_DOMINO; }
    bool isBossLevel() const { return gameType == LevelType::GAME_TYPE_BOSS; }
    int scoreMultiplier() const { return isDominoLevel() ? SCORE_DOMINO_MULTIPLIER : SCORE_MULTIPLIER; }

    // Limits and stars. Reading a limit adds the bonus of the player's buildings; writing sets it without.
    int moveLimit() const;
    int timeLimitSec() const;
    void setMoveLimit(int moves) { _moveLimit = moves; }
    void setTimeLimitSec(int seconds) { _timeLimitSec = seconds; }
    /// Gives a VIP player's bonus, once.
    void update();
    int getStars(int percent) const { return calcStars(percent, scoreTargets); }
    static int calcStars(int score, const std::vector<int>& targets);

    // What the level places on a slot. The first entry for a slot counts; without one, none.
    int fruitsAndCells(Slot slot) const { return fruits[slot] != 0 ? fruits[slot] : cellEffects[slot]; }
    /// The cell kinds by row and column, for the small boards on the maps.
    std::array<std::array<int, FIELD_MAX_SIZE>, FIELD_MAX_SIZE> groundVV() const;
    const ElementEntry* getElementDataAt(Slot slot) const;
    const DoorEntry* getDoorDataAt(Slot slot) const;
    const IceEntry* getIceDataAt(Slot slot) const;
    const PlatformEntry* getGroundDataAt(Slot slot) const;
    const BallDropEntry* getBallDropAt(Slot slot, std::optional<int> spawnId = {}) const;

    // What can turn up in it: for its per-turn tasks and its art.
    /// Every type that has a weight, ascending.
    std::vector<int> getColors() const;
    std::vector<int> butterflysTypesEnabledForGeneration() const;
    bool hasGoal(int type) const;
    bool hasFlyItems() const { return !groundConfig.empty(); }
    bool hasWitchGunSomeItem(int type) const;
    bool hasBombs() const;
    bool hasFrogs() const;
    bool hasFrogSpawns() const { return spawns.holds(SPAWN_FROG); }
    bool hasBalls() const;
    bool hasPuzzles() const { return cellEffects.holds(PUZZLE) || hasGoal(PUZZLE); }
    bool hasMaple() const;
    bool hasColoredCloud() const;
    bool hasButterfly() const;
    bool hasSpirit() const { return hasGoal(SPIRIT); }
    bool hasVoodoo() const { return hasGoal(VOODOO) || voodooSpawns.given || cellEffects.holds(VOODOO); }

    int levelNumber = 0;
    int mineLevelNumber = 0;     ///< 1 to 5 within its mine; the mine's map sets it
    int prefailFreeGetCount = 0; ///< free continues given in this game
    std::string gameType;
    int loseType = LOSE_TYPE_STEP;
    int skin = SKIN_FRUIT;

    std::vector<VictoryParam> victory; ///< combination goals first
    int victoryScore = 0;              ///< domino: the score that counts as 100 percent
    std::vector<int> scoreTargets;     ///< percent for the first, second and third star
    int bossHitPoints = 0;
    std::vector<int> bossAttackData; ///< what the boss may put on the board

    LevelMap ground, cellEffects, fruits, spawns, doors, ices, fogs, voodooSpawns, ballGroundConfig;
    LevelMap maples; ///< the maple's code
    std::vector<ElementEntry> elementsConfig;
    std::vector<DoorEntry> doorsConfig;
    std::vector<IceEntry> icesConfig;
    std::vector<PlatformEntry> groundConfig;
    std::vector<BallDropEntry> ballDropSpawns;

    std::map<int, double> elementsChances;           ///< type code → weight; 0 switches the type off
    std::map<int, Quota> ingridients;                ///< of runes, the ball, butterflies and spirits, by type code
    std::map<int, Quota> timeElements;               ///< by the time piece's code
    std::optional<std::map<int, Quota>> chestConfig; ///< by colour
    std::optional<Quota> stampElements, voodooParams, frogsConfig;
    std::optional<BombsConfig> bombsConfig;

    TutorialData tutorial;

private:
    bool hasGoalOfRank(int rank) const;
    bool bossAttacksWith(int type) const;

    int _moveLimit = 0;
    int _timeLimitSec = 0;
    bool _isVipBonus = false;
};

} // namespace game
