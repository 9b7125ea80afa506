/*
 * Takes an ice from its first hit to the flower that it sends to the goal. Each damage lowers the
 * state by one step; when the last ice of a group becomes free, its collectGroup starts all
 * members in a wave. Each member then goes through collect, melt, wither and burst, linked by
 * delays and animation callbacks. Groups are shared lists of weak references, so parseConfig must
 * have run on all ices before show picks the joined pictures. The ice that completed the group is
 * the main one: it alone plays the closing sound and may hold the turn.
 */
#include "match3/board/covers/CellIceEffect.h"

#include "core/log/Log.h"
#include "core/sound/SoundManager.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/board/covers/CollectVineAnimation.h"
#include "match3/board/covers/IceVineAnimation.h"
#include "match3/board/covers/IceVineExplosion.h"
#include "match3/board/covers/TaskWaitIceCollect.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"

#include <cmath>

namespace game {
namespace {

constexpr double SECONDS_PER_CELL = 0.1;  ///< of the wave that collects a group
constexpr double HIT_PAUSE_SECONDS = 0.3; ///< the piece on it bursts first
constexpr double VINE_IN_SECONDS = 0.15;
constexpr double FADE_OUT_SECONDS = 0.2;

} // namespace

CellIceEffect::CellIceEffect(Slot slot, const IceEntry* config, int strength)
    : _slot(slot), _state(strength > 1 ? State::Frozen : State::Cracked) {
    if (config)
        _configuredGroup = config->group;
}

CellIceEffect::~CellIceEffect() = default;

void CellIceEffect::dispose() {
    _image = nullptr;
    _vine = nullptr;
    _flower = nullptr;
    // An ice that goes away before its flower arrives must let the cycle go on, or the wait task
    // would never finish.
    releaseTurn();
    _group.clear();
    CellEffect::dispose();
}

/// A later list that names an ice replaces the group that it had.
void CellIceEffect::parseConfig() {
    // An ice without a list of its own keeps the group that another ice's list may already have
    // given it.
    if (_configuredGroup.empty())
        return;
    std::vector<Weak<CellIceEffect>> group;
    for (auto named = _configuredGroup.begin(); named != _configuredGroup.end(); ++named) {
        const Cell* cell = FruitField::current()->getCellAt(*named);
        // Searches only the entries before this one, so the first mention of a slot is kept and
        // repeats are logged and skipped.
        if (std::find(_configuredGroup.begin(), named, *named) != named)
            Log::w("duplicate union in data of ice effect cell");
        else if (cell && cell->iceEffect() && cell->iceEffect() != this)
            group.push_back(cell->iceEffect());
    }
    // The loop skipped this ice even if its own list names it, so it is in the group exactly once.
    group.push_back(this);
    std::sort(group.begin(), group.end(), [](const auto& a, const auto& b) { return a->_slot < b->_slot; });
    for (CellIceEffect* member : group)
        member->_group = group;
}

void CellIceEffect::show() {
    _corner = outline().corner;
    draw();
}

CellIceEffect::Outline CellIceEffect::outline() const {
    constexpr Outline SINGLE = {10, 10};
    // By the sides that have a member of the group: left 8, right 4, top 2, bottom 1.
    constexpr Outline JOINED[] = {{2, 10}, {8, 15}, {9, 16}, {2, 11}, {6, 13}, {1, 1}, {4, 4}, {2, 6},
                                  {7, 14}, {3, 3},  {5, 5},  {2, 7},  {2, 12}, {2, 8}, {2, 9}, {2, 2}};
    if (_group.empty() || _slot.index() == 0)
        return SINGLE;
    int sides = 0;
    for (const Direction side : NEAR_ORTHOGONAL) {
        const auto liesThere = [&](const CellIceEffect* member) { return member->_slot == _slot + side; };
        // Each step doubles the number and adds one if a member lies on that side. With members on
        // the left and at the bottom it goes 1, 2, 4, 9, and JOINED[9] is {3, 3}. The table relies
        // on NEAR_ORTHOGONAL being ordered left, right, top, bottom.
        sides = 2 * sides + std::any_of(_group.begin(), _group.end(), liesThere);
    }
    return JOINED[sides];
}

void CellIceEffect::draw() {
    // Indexed by hitsLeft: 0 for a freed vine, 1 for cracked, 2 for frozen.
    constexpr const char* PART_BY_HITS_LEFT[] = {"ice_second_part_", "ice_first_part_", "ice_third_part_"};
    const std::string name = PART_BY_HITS_LEFT[hitsLeft()] + IceVineAnimation::shapeWord(_corner);
    discard(_image);
    _image = addImage(name);
    if (_image)
        return;
    Log::e("CellIceEffect  baseImage texture is null", name);
    Log::e("CellIceEffect baseImage is null");
}

int CellIceEffect::hitsLeft() const {
    return _state == State::Frozen ? 2 : _state == State::Cracked ? 1 : 0;
}

void CellIceEffect::damage() {
    Log::i("CellIceEffect.damage", _slot.index(), _state);
    if (_state == State::Remove)
        return;
    // Frozen becomes Cracked, and Cracked becomes Collect. An ice that is already free stays in
    // Collect, so a further hit changes nothing and plays no crack.
    const State before = std::exchange(_state, _state == State::Frozen ? State::Cracked : State::Collect);
    if (!_vine)
        createVine();
    // The last hit of a group goes straight to collecting and shows no crack, since melt fades the
    // ice and reveals the vine itself.
    if (isGroupFree())
        collectGroup();
    else if (_state != before)
        call(
            HIT_PAUSE_SECONDS, [this, vineFree = isCollectState()] { showCrack(vineFree); }, this);
}

void CellIceEffect::createVine() {
    _vine = make<IceVineAnimation>(outline().vine);
    _vine->setPosition(HALF_CELL, HALF_CELL);
    _vine->setAlpha(0);
    // At the bottom, so the ice picture covers it; it also starts invisible until showCrack or
    // melt reveals it.
    addAt(_vine, 0);
}

void CellIceEffect::showCrack(bool vineFree) {
    draw();
    if (vineFree)
        tween(_vine, VINE_IN_SECONDS)->to("alpha", 1)->owner(this);
    SoundManager::playSound(MSound::ICE_UP);
}

bool CellIceEffect::isGroupFree() const {
    // An empty group passes the test, so a single ice is collected as soon as it is free itself.
    return isCollectState() &&
           std::all_of(_group.begin(), _group.end(), [](const CellIceEffect* ice) { return ice->isCollectState(); });
}

void CellIceEffect::collectGroup() {
    _isMain = true;
    collect(0);
    for (CellIceEffect* member : _group) {
        if (member == this)
            continue;
        const GridPoint way = member->_slot.point() - _slot.point();
        // The larger of the two offsets sets the wave: a member 2 columns and 3 rows away is at
        // distance 3 and waits 0.3 seconds, plus the hit pause of 0.3 seconds, before it melts.
        const int distance = std::max(std::abs(way.x), std::abs(way.y));
        Log::i(concat("CellIceEffect.collect delay  ", member->_slot.index()), distance);
        member->collect(distance * SECONDS_PER_CELL);
    }
    if (!isGoal(ICE_BLOCK))
        return; // it sends no flower, so there is nothing to wait for
    _flower = OnItsWay::note();
    // isGoal was true above, so the running level and its victory condition exist here.
    const PlayedLevel& game = *PlayedLevel::instance();
    // The turn is held only when the verdict could come before the flower: few moves or seconds
    // left, a boss level, or goals that already check as met.
    if (isLimitNear() || game.isBossGame() || game.victoryCondition()->check()) // a boss judges the turn by its hits
        holdTurn();
}

/// The cascade plays on meanwhile, or pieces would hang in the air. Only the cycle waits.
void CellIceEffect::holdTurn() {
    _waitTask = make<TaskWaitIceCollect>();
    PlayedLevel::instance()->taskManager()->addUrgentTask(_waitTask, TaskManager::CYCLE_PRIORITY);
}

void CellIceEffect::releaseTurn() {
    // The member is emptied before the task finishes, so a second call, such as the one from
    // dispose after the flower has landed, does nothing.
    if (const Ref<Task> task = std::exchange(_waitTask, nullptr))
        task->finish();
}

void CellIceEffect::collect(double delay) {
    if (!isCollectState())
        return;
    // Set at once, not after the delay, so hits that land during the wave are ignored.
    _state = State::Remove;
    call(
        delay + HIT_PAUSE_SECONDS, [this] { melt(); }, this);
}

void CellIceEffect::melt() {
    if (_image)
        tween(_image, FADE_OUT_SECONDS)->to("alpha", 0)->onDone([this] { discard(_image); })->owner(this);
    // A fade-in from showCrack may still be running and would fight the full alpha set next. An
    // ice that was never shown as cracked free still has a vine at alpha 0.
    scheduler().removeTweens(_vine);
    _vine->setAlpha(1);
    _vine->playGrowUp({[this] { wither(); }, this});
}

void CellIceEffect::wither() {
    if (_isMain) {
        SoundManager::playSound(MSound::ICE_DOWN);
        Log::i(concat("PlaySound ", MSound::ICE_DOWN));
    }
    tween(_vine, FADE_OUT_SECONDS)->to("alpha", 0)->onDone([this] { burst(); })->owner(this);
}

void CellIceEffect::burst() {
    const auto explosion = make<IceVineExplosion>();
    showAbove(explosion, center());
    // With the goal open, every member calls flyToGoal and passes on whether it is the main one.
    // Otherwise the ice disposes of itself when the explosion ends.
    if (isGoal(ICE_BLOCK))
        PlayedLevel::instance()->flyToGoal(*this, ICE_BLOCK, game::Shape::None, _isMain);
    else
        explosion->setOnComplete({[this] { dispose(); }, this});
    _flower = nullptr;
}

bool CellIceEffect::isIdle() const {
    return _vine && _vine->isIdle();
}

void CellIceEffect::playIdle() {
    if (_vine)
        _vine->playIdle();
}

void CellIceEffect::playCollect(Point target, Collected onDone) {
    const auto arrive = [this, onDone = std::move(onDone)] {
        // The goal takes the flower before the turn is released, so the cycle judges the level
        // with it counted.
        onDone(this, ICE_BLOCK);
        releaseTurn();
    };
    showAbove(make<CollectVineAnimation>(target, OnComplete(arrive, this)), {center().x, y()});
}

} // namespace game
