#include "match3/elements/platforms/Platforma.h"

#include "core/log/Log.h"
#include "match3/board/FlyingCell.h"
#include "match3/board/FruitField.h"

#include <algorithm>
#include <cmath>

namespace game {

Platforma::Platforma(FlyingCell& lead, bool movesThisTurn)
    : _parts{{&lead}}, _stepsLeft(movesThisTurn ? lead.speed() : 0) {
    for (FlyingCell* follower : lead.slaves())
        _parts.push_back({follower});
    nextDirection();
}

void Platforma::nextDirection() {
    _direction.reset();
    const std::vector<Slot>& path = lead().path();
    if (_stepsLeft == 0 || path.empty() || lead().isEndPoint(path.front()))
        return;
    --_stepsLeft;
    _direction = path.front().point() - lead().slot().point();
    if (std::max(std::abs(_direction->x), std::abs(_direction->y)) > 1)
        Log::w("move distance of FlyingCell more then 1");
}

bool Platforma::sharesCellWith(const Platforma& other) const {
    const auto sameCell = [](const Part& a, const Part& b) { return a.cell == b.cell; };
    return std::find_first_of(_parts.begin(), _parts.end(), other._parts.begin(), other._parts.end(), sameCell) !=
           _parts.end();
}

void Platforma::beginStep() {
    _reserved = false;
    for (Part& part : _parts)
        part = {part.cell, part.cell->slot(), part.cell->fruit()};
}

bool Platforma::tryReserve(CollisionMap& map) {
    mark(map, {}, false);
    _reserved = std::all_of(_parts.begin(), _parts.end(), [&](const Part& part) {
        const Slot target = part.slot + *_direction;
        return target && !map[target];
    });
    mark(map, _reserved ? *_direction : GridPoint(), true);
    return _reserved;
}

void Platforma::mark(CollisionMap& map, GridPoint shift, bool taken) const {
    for (const Part& part : _parts)
        map.set(part.slot + shift, taken);
}

void Platforma::show(double progress) const {
    for (const Part& part : _parts) {
        const Point place = part.slot.corner() + _direction->corner() * progress;
        part.cell->setPosition(place);
        if (part.rider)
            part.rider->setPosition(place);
    }
}

bool Platforma::arrive(FruitField& field) {
    bool thump = false;
    for (const Part& part : _parts)
        thump |= movePart(field, part);
    lead().advancePath();
    nextDirection();
    return thump;
}

/// A platform cell that it finds on its new slot is about to move too, and is put back on the board in its own turn.
bool Platforma::movePart(FruitField& field, const Part& part) const {
    const Slot target = part.slot + *_direction;
    field.delCell(part.cell, true);
    field.delFruit(part.rider, true);
    const bool thump = field.getNearCells(part.slot, true).size() != field.getNearCells(target, true).size();

    const bool filler = field.isWhiteCell(target);
    field.delFruit(field.getFruitAt(target), !filler);
    field.delCell(field.getCellAt(target), !filler);
    field.addCell(part.cell, target);
    if (part.rider)
        field.addFruit(part.rider, target);
    return thump;
}

} // namespace game
