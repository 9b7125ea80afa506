#pragma once

#include "engine/display/Sprite.h"
#include "match3/board/Generator.h"
#include "match3/board/fruit/Hit.h"
#include "rules/ElementKind.h"

#include <string>
#include <vector>

namespace game {

class Cell;
class FruitField;
class Task;
class LevelParams;
class TaskExplosion;

/// The rule side of whatever stands in a cell: what it is, what it may do, how it takes a hit. `Fruit` adds the look,
/// and every kind derives from that. The answers here are those of a plain piece, changed by the kind's row in the
/// table; a kind overrides only what depends on its state.
class FieldElement : public Sprite {
public:
    static constexpr int MAX_BONUS_COUNTER = 2;

    FieldElement(int type, int color);
    ~FieldElement() override;
    void made() override;
    void dispose() override;

    // What it is.
    const ElementKind& kind() const { return _kind; }
    int id() const { return _fruitType; }
    virtual int fruitType() const { return _fruitType; }
    int rank() const { return rankFromType(fruitType()); }
    virtual int color() const { return _color; }
    /// Elements match only their own gradation. Amulets alone have one.
    virtual int gradation() const { return 0; }
    bool isFruit() const { return !_kind.has(NOT_A_PIECE); }
    bool isRune() const { return _kind.has(COLLECTABLE); }
    bool isCloud() const { return _kind.has(SEE_THROUGH); }
    bool isStorage() const { return !_kind.covers.empty(); }
    bool isBomb() const { return rank() == RANK_BOMB; }
    bool isFrog() const { return rank() == RANK_FROG; }
    bool isFlower() const { return rank() == FLOWERS; }
    bool isSpirit() const { return rank() == SPIRIT; }
    bool isStamp() const { return rank() == RANK_STAMP; }
    bool isSuperFruit() const { return rank() == RANK_S; }
    bool isBombFruit() const { return isOneOf(rank(), RANK_L, RANK_T, RANK_4H, RANK_4V); }
    bool isOtherRank() const { return rank() == RANK_OTHER; }
    /// "Simple green +1 (x=3, y=4)"
    std::string toString() const;

    // Where it is. Off the board it has neither slot nor cell.
    Slot slot() const { return _slot; }
    Cell* cell() const;
    bool isInClosedArea() const;
    static FruitField* gameField();

    // What it may do.
    bool canFall() const { return !_kind.has(NO_FALL); }
    bool canSwap() const { return !_kind.has(NO_SWAP); }
    virtual bool canMatch() const { return !_kind.has(NO_MATCH); }
    virtual bool isStatic() const { return _kind.has(STATIC); }
    bool canBurn() const { return !_kind.has(NO_BURN); }
    bool canSplashByBoosters() const { return _kind.has(SPLASHED); }
    bool blockerWaves() const { return _kind.has(STOPS_WAVES); }
    virtual bool isBurnIceCell() const { return isFruit() && !isOtherRank() && !_kind.has(NO_ICE_HIT); }
    virtual bool hasActivation() const { return _kind.has(SPECIAL); }
    virtual bool canInteractWithBooster(int boosterId) const { return _kind.yieldsTo(boosterId); }
    bool canBurnByExplosion(int initiatorType) const { return !_kind.burnedBy || _kind.burnedBy(initiatorType); }
    virtual bool canActivatePairWith(const Fruit&) const { return false; }

    // Hits. After each of them the caller reads `wantDie`.
    virtual void damage(const Hit&) { _wantDie = true; }
    virtual void burnNear(const NearHit&) {}
    /// The same for a whole match beside it.
    virtual void burnNearCombination(int /*color*/, const std::vector<Cell*>&) {}
    virtual bool wantDie() const { return _wantDie; }

    // When it dies: first the function runs, then the tasks are queued.
    virtual void explosionFunction() {}
    const std::vector<Ref<TaskExplosion>>& getRemoveTasks() const { return _removers; }
    void deleteRemoveTasks();
    bool isDelayRemove() const { return _kind.has(LINGERS); }

    // What it is worth.
    bool canFlyToGlory() const { return !_kind.has(NO_FLIGHT); }
    bool hasCollectAnim() const { return _kind.has(OWN_COLLECT); }
    /// The goal that it counts for.
    int flyFruitType() const { return isStamp() ? STAMP : fruitType(); }
    /// Further units that it counts for its goal. Only plain and time pieces take any.
    int scoreBonus() const { return _scoreBonus; }
    void addBonusCounter(int amount);
    /// Seconds.
    int timeBonus() const;
    /// Further damage to a boss.
    virtual int bonusSuperScore() const { return 0; }
    virtual double collectScale() const { return FRUIT_FLYING_SCALE; }

    // Turns.
    /// A turn with a real move has ended.
    virtual void stepDone() {}
    /// A cycle of the turn has ended, with a move or without: guns forget whom they hit.
    virtual void cycleDone() {}
    /// Turns on the board of a boss level. Only special pieces keep the count.
    int lifeSteps() const { return _lifeSteps; }
    void setLifeSteps(int steps);

    // What the turn and the board ask of single kinds.
    /// What is due once everything has fallen, or none: a ball rolls on. One such task serves all of its kind.
    virtual Ref<Task> taskAfterFall() const;
    virtual void activateSuper() {}                      ///< a parked blue or green super starts to aim
    virtual void setMatchedSS() {}                       ///< a super was swapped with another
    virtual void setLevelUp() {}                         ///< amulet
    virtual void addGradation() {}                       ///< amulet
    virtual void cleanBurnPoses() {}                     ///< a fall begins: a cloud forgets the matches that hit it
    virtual bool wasBurnBy(Slot) const { return false; } ///< whether one of those matches ran through this slot
    virtual bool hasBullet(int /*type*/) const { return false; } ///< witch gun
    virtual void changeChildLifesTF() {}                         ///< a chain now covers the counter of a bomb

    bool poseByEditor = false;  ///< placed by the level's author: the start fill and the first shuffle leave it alone
    bool match3NeedBig = false; ///< it stands where its match makes a line piece

protected:
    /// For a spirit, butterfly, doll or chest at its last hit: it stays counted as made, no longer as on the board.
    /// One that leaves in any other way gives both counts back by itself.
    void countAsCollected();
    /// Chests are counted by the colour that they drop.
    virtual int countedColor() const { return COLOR_NONE; }
    virtual void bonusCounterChanged() {}

    int _color;
    bool _wantDie = false;
    std::vector<Ref<TaskExplosion>> _removers;

private:
    friend class BoardGrid;
    void setInPlay(bool inPlay);
    void updateCounts();

    const int _fruitType;
    const ElementKind& _kind;
    Slot _slot;
    int _scoreBonus = 0;
    int _lifeSteps = 0;
    bool _ownedByBoard = false;

    Weak<FruitField> _countedIn;
    Generator::Count _share; ///< what it has added to the level's counts
    bool _inPlay = true;
    bool _collected = false;
};

} // namespace game
