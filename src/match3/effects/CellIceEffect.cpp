/*
 * Wears ice down hit by hit and collects linked pieces together. A piece goes from Frozen through
 * Cracked to Collect and waits there until its whole group is ready; the hit that completes the
 * group starts the collection for all. parseConfig gives each member the same list, and it finds
 * them through the board, so the ices must be in their cells before it runs.
 */
#include "match3/effects/CellIceEffect.h"

#include "core/log/Log.h"
#include "core/sound/SoundManager.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"

namespace game {
namespace {

constexpr double SECONDS_PER_CELL = 0.1; ///< of the wave that collects a group
constexpr double COLLECT_PAUSE_SECONDS = 0.3;

} // namespace

CellIceEffect::CellIceEffect(Slot slot, const IceEntry* config, int strength)
    : _slot(slot), _state(strength > 1 ? State::Frozen : State::Cracked) {
    if (config)
        _configuredGroup = config->group;
}

void CellIceEffect::dispose() {
    _group.clear();
    CellEffect::dispose();
}

/// A later list that names an ice replaces the group that it had.
void CellIceEffect::parseConfig() {
    if (_configuredGroup.empty())
        return;
    std::vector<Weak<CellIceEffect>> group;
    for (auto named = _configuredGroup.begin(); named != _configuredGroup.end(); ++named) {
        const Cell* cell = FruitField::current()->getCellAt(*named);
        // Only the entries before this one are searched, so the first mention counts: in A, B, A
        // the third is skipped with a warning.
        if (std::find(_configuredGroup.begin(), named, *named) != named)
            Log::w("duplicate union in data of ice effect cell");
        else if (cell && cell->iceEffect() && cell->iceEffect() != this)
            group.push_back(cell->iceEffect());
    }
    // This ice was left out above and is added here, so it belongs to the group even if its own
    // list does not name it.
    group.push_back(this);
    std::sort(group.begin(), group.end(), [](const auto& a, const auto& b) { return a->_slot < b->_slot; });
    for (CellIceEffect* member : group)
        member->_group = group;
}

void CellIceEffect::show() {}

int CellIceEffect::hitsLeft() const {
    return _state == State::Frozen ? 2 : _state == State::Cracked ? 1 : 0;
}

void CellIceEffect::damage() {
    Log::i("CellIceEffect.damage", _slot.index(), _state);
    if (_state == State::Remove)
        return;
    // Ice of strength 2 goes to Cracked at the first hit and to Collect at the second. A further
    // hit while it waits for its group changes nothing and makes no sound.
    const State before = std::exchange(_state, _state == State::Frozen ? State::Cracked : State::Collect);
    if (isGroupFree())
        collectGroup();
    else if (_state != before)
        SoundManager::playSound(MSound::ICE_UP);
}

bool CellIceEffect::isGroupFree() const {
    // An empty group passes this test, so an ice without links is collected as soon as it is ready
    // itself.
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
        // The larger of the two gaps counts, so a diagonal neighbour is one step away. A member 3
        // columns and 1 row off has distance 3: it waits 0.3 seconds for the wave and 0.3 for the
        // pause.
        const int distance = std::max(std::abs(way.x), std::abs(way.y));
        Log::i(concat("CellIceEffect.collect delay  ", member->_slot.index()), distance);
        member->collect(distance * SECONDS_PER_CELL);
    }
}

void CellIceEffect::collect(double delay) {
    if (!isCollectState())
        return;
    // The state changes before the delayed call is made, so a hit during the wait is ignored and
    // the piece is not collected twice.
    _state = State::Remove;
    call(delay + COLLECT_PAUSE_SECONDS, [this] { isGoal(ICE_BLOCK) ? sendToGoal(ICE_BLOCK, _isMain) : dispose(); }, this);
}

bool CellIceEffect::isIdle() const {
    return isCollectState();
}

void CellIceEffect::playIdle() {}

void CellIceEffect::playCollect(Point, Collected onDone) {
    call(0, [this, onDone] { onDone(this, ICE_BLOCK); }, this);
}

} // namespace game
