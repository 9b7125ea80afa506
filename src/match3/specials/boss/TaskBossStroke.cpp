/*
 * Plays the boss's answer to a move as a chain of animations that ends in one change to the board.
 * start() asks willBossStrike() whether a strike is due; strike() then disables the field, locks
 * the boosters, picks a target and begins the figure's attack. Each stage passes the next one to
 * then(), which checks that the target is still on the board before it goes on. chooseTarget()
 * sets _target and _attackCode together, and changeBoard() reads both at the end. The early exits
 * and the last stage alike go through finish(), which lowers the flag that strike() raised.
 */
#include "match3/specials/boss/TaskBossStroke.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/util/Utils.h"
#include "match3/animations/Flourish.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"
#include "match3/screen/FieldStateDisable.h"
#include "match3/screen/LevelScreen.h"
#include "match3/specials/boss/BossAim.h"
#include "match3/specials/boss/BossAttacks.h"
#include "match3/specials/boss/BossSpellAnimation.h"
#include "match3/specials/boss/TaskRemoveOneByBoss.h"

namespace game {

namespace {

// Either of these brings an attack from the level's list.
constexpr int ATTACK_PERIOD = 5;
constexpr int UNHURT_TURNS_FOR_ATTACK = 3;

/// Its orb, as a point of the board. An upright screen shows the boss as a still picture, which casts nothing itself.
std::optional<Point> staffOfBoss() {
    constexpr Point ORB{0.17, 0.42}; ///< shares of his picture
    const DisplayObject* boss = PlayedLevel::instance()->panel()->bossFigure();
    // Without a figure the callers leave out the flourish, and the strike itself goes on.
    if (!boss)
        return std::nullopt;
    // Measured in the animation layer's coordinates. A figure at x 100, y 50 that is 200 wide and
    // 300 high has its orb at 100 + 0.17 * 200 = 134 and 50 + 0.42 * 300 = 176.
    const Rect area = boss->boundsIn(Fruit::animationLayer());
    return Point{area.x + ORB.x * area.width, area.y + ORB.y * area.height};
}

} // namespace

void TaskBossStroke::start() {
    Task::start();
    const int moves = movesMade();
    if (!willBossStrike(moves))
        return finish();
    // An exception in strike() must still lead to finish(), or the attack flag would stay raised.
    try {
        strike(moves);
    } catch (const std::exception& error) {
        Log::e("TaskBossStroke error ", error);
        finish();
    }
}

void TaskBossStroke::finish() {
    game()->panel()->startPlayAttackBossAnimation = false;
    Task::finish();
}

/// Since the level began, or since the player last went on with new moves.
int TaskBossStroke::movesMade() {
    // With 30 moves at the start and 25 left, this gives 5.
    return game()->loseCondition()->start() - game()->loseCondition()->left();
}

bool TaskBossStroke::willBossStrike(int moves) {
    const PlayedLevel& level = *game();
    if (!level.isBossGame() || level.isGameWin() || moves <= 0 || moves < level.nextBossLevel)
        return false;
    // Move 5 or 10 brings a strike even if the boss was hurt; other moves need at least one turn
    // without damage.
    return level.stepsBossNoDamage > 0 || moves % ATTACK_PERIOD == 0;
}

void TaskBossStroke::strike(int moves) {
    LevelScreen& screen = *game()->panel();
    screen.startPlayAttackBossAnimation = true;
    // Uses up this move before a target is sought, so it cannot bring a second strike: after one
    // on move 7, the next needs move 8 or later.
    game()->nextBossLevel = moves + 1;
    field()->setState(make<FieldStateDisable>());
    screen.boosters().lockBoosters();

    chooseTarget(moves);
    if (!_target)
        return finish();
    if (const std::optional<Point> staff = staffOfBoss())
        Flourish::show("Curse", *staff);
    screen.playBossAttack(then(&TaskBossStroke::addSpellAnimation));
}

// Leaves _target null when nothing suitable is found. An attack needs a non-empty list and either
// a move divisible by five or the third turn without damage; otherwise a piece is picked for
// removal.
void TaskBossStroke::chooseTarget(int moves) {
    const BossAim aim(*game());
    const std::vector<int>& attacks = field()->level().bossAttackData;
    const bool unhurtTooLong = game()->stepsBossNoDamage == UNHURT_TURNS_FOR_ATTACK;
    if (!attacks.empty() && (moves % ATTACK_PERIOD == 0 || unhurtTooLong)) {
        // Only the third unhurt turn resets the count. An attack on move 5 with a count of 2
        // leaves it at 2.
        if (unhurtTooLong)
            game()->stepsBossNoDamage = 0;
        _attackCode = attacks[Utils::randRange(0, static_cast<int>(attacks.size()) - 1)];
        _target = aim.forAttack(*_attackCode);
        return;
    }
    // An empty code is what sends changeBoard() to the removal. Even moves look for an old special
    // piece first; odd moves, and even ones that find none, take a piece of the strike colour.
    _attackCode.reset();
    _target = moves % 2 == 0 ? aim.oldSpecialPiece() : nullptr;
    if (!_target)
        _target = aim.pieceOfStrikeColor();
}

OnComplete TaskBossStroke::then(void (TaskBossStroke::*stage)()) {
    const auto goOn = [this, stage] {
        if (stillHasTarget())
            (this->*stage)();
    };
    return {goOn, this};
}

/// Ends the strike when the target has left the board.
bool TaskBossStroke::stillHasTarget() {
    if (_target->slot())
        return true;
    Log::e("[TaskBossStroke]::addSpellAnimation - boss animation not found");
    finish();
    return false;
}

void TaskBossStroke::addSpellAnimation() {
    const auto spell = make<BossSpellAnimation>(then(&TaskBossStroke::addSplashAnimation));
    // The spell's pivot is the middle of its bottom edge, so it stands on the cell's centre. The
    // flourish below ends at this position, so it must be set first.
    spell->setPosition(_target->slot().center());
    field()->animationLayer()->add(spell);
    if (const std::optional<Point> staff = staffOfBoss())
        Flourish::showBetween("Hex", *staff, spell->position());
    SoundManager::playSound(MSound::BOSS_SHOT_IMPACT);
}

void TaskBossStroke::addSplashAnimation() {
    _target->addBossSplashAnimation(then(&TaskBossStroke::changeBoard));
}

void TaskBossStroke::changeBoard() {
    // The removal is queued one priority above the fall, so that the fall finds the gap already
    // made.
    if (_attackCode)
        BossAttacks::addSpecElement(*field(), *_target, *_attackCode);
    else
        taskManager()->addTask(make<TaskRemoveOneByBoss>(_target), priority() + 2);
    taskManager()->addTask(make<TaskFall>(), priority() + 1); // his bomb may complete a match
    finish();
}

} // namespace game
