/*
 * Keeps the doors of a cell as a list of lines, each with a side, a colour and an open state.
 * Queries look a line up by its side, and a side without a line counts as open and has the colour
 * -1. Commands open or close the lines of one colour on the left and right pair, the top and
 * bottom pair, or both.
 */
#include "match3/effects/CellDoorEffect.h"

#include "core/log/Log.h"
#include "engine/tween/Scheduler.h"

namespace game {

CellDoorEffect::CellDoorEffect(const DoorEntry* config) {
    if (!config || config->lines.empty())
        _lines.emplace_back();
    else
        for (const DoorLine& line : config->lines)
            _lines.push_back({line});
}

void CellDoorEffect::made() {
    CellEffect::made();
    Log::i("DOOR_EFFECT added succesfully", "top", getColor(NEAR_TOP), "right", getColor(NEAR_RIGHT), "left",
           getColor(NEAR_LEFT), "bottom", getColor(NEAR_BOTTOM));
}

const CellDoorEffect::Line* CellDoorEffect::lineAt(Direction side) const {
    // The empty direction never matches, so a line without a side cannot be found by asking for
    // one.
    for (const Line& line : _lines)
        if (line.side == side && side != Direction{})
            return &line;
    return nullptr;
}

bool CellDoorEffect::isOpen(Direction side) const {
    const Line* line = lineAt(side);
    return !line || line->open;
}

int CellDoorEffect::getColor(Direction side) const {
    const Line* line = lineAt(side);
    return line ? line->color : -1;
}

bool CellDoorEffect::openAll() const {
    return std::all_of(NEAR_ORTHOGONAL.begin(), NEAR_ORTHOGONAL.end(), [this](Direction side) { return isOpen(side); });
}

// Not the opposite of openAll: with one closed door and three open sides both return false. This
// one needs a closed line on all four sides.
bool CellDoorEffect::isCloseAllDoors() const {
    return std::none_of(NEAR_ORTHOGONAL.begin(), NEAR_ORTHOGONAL.end(), [this](Direction side) { return isOpen(side); });
}

void CellDoorEffect::setDoorsState(const DoorCommand& command) {
    if (command.leftRight) {
        setLineState(NEAR_LEFT, command);
        setLineState(NEAR_RIGHT, command);
    }
    if (command.topBottom) {
        setLineState(NEAR_BOTTOM, command);
        setLineState(NEAR_TOP, command);
    }
}

void CellDoorEffect::setLineState(Direction side, const DoorCommand& command) {
    for (Line& line : _lines) {
        // A line whose colour is not a real one ignores commands, even when the command carries
        // the same value.
        if (line.side != side || line.color != command.color || !isColor(line.color))
            continue;
        line.open = command.open;
        // Only opening a line that is drawn is reported, once for each such line.
        if (command.open && line.drawn && command.onCollected)
            call(0, command.onCollected, this);
    }
}

} // namespace game
