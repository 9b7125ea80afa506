/*
 * Turns the level's record of a platform into a way it can follow. The constructor only copies the
 * record; `parseConfig` reads period, speed, slaves and path from it once the board is laid, then
 * drops it, so a second call does nothing. After that `advancePath` turns the ring of targets by
 * one for each step made.
 */
#include "match3/board/FlyingCell.h"

#include "core/log/Log.h"
#include "engine/base/RunState.h"
#include "engine/display/Glow.h"
#include "match3/animations/BoardArt.h"
#include "match3/board/FruitField.h"

namespace game {
namespace {

/// A faster one would hold the turn for minutes.
constexpr int MAX_SPEED = FIELD_MAX_CELLS;

struct PlatformHighlight {
    Ref<Glow> glow = make<Glow>(0xFFCC00);
};

} // namespace

FlyingCell::FlyingCell(const PlatformEntry* config) : Cell(CELL_FLYING) {
    if (config)
        _config = *config;
}

void FlyingCell::parseConfig(const FruitField& field) {
    if (!_config)
        return;
    if (_config->period < 1)
        Log::w("Period of flying cell need be at least 1");
    _period = std::max(_config->period, 1);
    _speed = std::clamp(_config->speed, 1, MAX_SPEED);
    readSlaves(field);
    closePath();
    _config.reset();
}

void FlyingCell::readSlaves(const FruitField& field) {
    for (Slot place : _config->slaves) {
        // An empty slot and a cell that is no platform both come out as null and end in the error
        // branch.
        auto* slave = dynamic_cast<FlyingCell*>(field.getCellAt(place));
        if (slave == this || std::find(_slaves.begin(), _slaves.end(), slave) != _slaves.end()) {
            Log::w("duplicate slave in data of FlyingCell");
        } else if (slave) {
            slave->_isSlave = true;
            _slaves.push_back(slave);
        } else {
            Log::e("not found index of path cell in FlyingCell");
        }
    }
}

/// A way that is no circle is gone back step by step; either kind ends where the cell stands now.
void FlyingCell::closePath() {
    const std::vector<Slot>& steps = _config->path;
    if (steps.empty())
        return;
    // From S, steps A, B, C become A, B, C, S for a circle and A, B, C, B, A, S for a way back. A
    // one-way platform also gets A, B, C, S, but `isEndPoint` holds it at C.
    _path = steps;
    if (_config->endPoint)
        _startSlot = slot();
    else if (!_config->circleMove)
        _path.insert(_path.end(), steps.rbegin() + 1, steps.rend());
    _path.push_back(slot());
}

void FlyingCell::setCreateXY(Slot slot) {
    // The board calls this whenever it puts the platform in a slot; only the first slot is kept.
    if (!_createXY)
        _createXY = slot;
}

void FlyingCell::advancePath() {
    if (!_path.empty())
        std::rotate(_path.begin(), _path.begin() + 1, _path.end());
}

void FlyingCell::doHighlight() {
    setFilter(runState<PlatformHighlight>().glow);
}

void FlyingCell::unHighlight() {
    setFilter(nullptr);
}

void FlyingCell::draw() {
    if (const Ref<Image> image = findImage("fly_platform")) {
        image->setName("fly_platform");
        image->centerPivot();
        image->setPosition(HALF_CELL, HALF_CELL);
        add(image);
    }
}

} // namespace game
