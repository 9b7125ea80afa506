/*
 * Puts cells, elements and effects on the board and takes them off, keeping the grid and the
 * drawing layers in step. `made` registers the board and creates the layers, which `init` needs
 * for laying cells. Each add method enters the thing in its slot and then places its picture,
 * while the queries combine the state of cell and element to say what may happen there. One input
 * state at a time is held, and replaced through `setState`.
 */
#include "match3/board/FruitField.h"

#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "engine/base/RunState.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/BoardArt.h"
#include "match3/board/BackTiles.h"
#include "match3/board/FieldState.h"
#include "match3/board/FlyingCell.h"
#include "match3/board/covers/CellChainEffect.h"
#include "match3/board/covers/CellDoorEffect.h"
#include "match3/board/covers/CellFogEffect.h"
#include "match3/board/covers/CellIceEffect.h"
#include "match3/board/covers/CellMapleEffect.h"
#include "match3/play/PlayedLevel.h"

namespace game {
namespace {

constexpr double FOCUS_MARGIN = 4;

// The reference is weak, so being the current board does not keep it alive.
struct RunningBoard {
    Weak<FruitField> field;
};

/// A cell has one effect of each kind, so the picture of the one before must go.
template <class Effect>
void replaceEffect(Effect*& held, Effect* effect) {
    // The new effect is in place before the old one is disposed. Adding the same effect again
    // leaves it alone.
    if (Effect* old = std::exchange(held, effect); old && old != effect)
        old->dispose();
}

} // namespace

// The cast is needed because the board is itself a `DoorAreas`: without it the copy constructor
// would fit as well as the one that takes a grid. The level must not be null, since the generator
// and the road flag read it here.
FruitField::FruitField(Ref<LevelParams> level)
    : DoorAreas(static_cast<const BoardGrid&>(*this)), _level(std::move(level)), _dispatcher(make<Dispatcher>()),
      _hasRoads(_level->hasBalls()) {}

FruitField::~FruitField() = default;

void FruitField::made() {
    Sprite::made();
    runState<RunningBoard>().field = this;
    createLayers(*this);
}

void FruitField::dispose() {
    retireLayers();
    setState(nullptr);
    _dispatcher->dispose();
    _focusBorder = nullptr;
    disposeContents();
    Sprite::dispose();
    // A newer board may have registered itself by now, and its entry must stay.
    if (current() == this)
        runState<RunningBoard>().field = nullptr;
}

FruitField* FruitField::current() {
    // Asking for the board does not create the record, so before the first board the answer is
    // simply null.
    const RunningBoard* running = runStateIfMade<RunningBoard>();
    return running ? running->field.get() : nullptr;
}

bool FruitField::isGameWin() {
    return PlayedLevel::instance() && PlayedLevel::instance()->isGameWin();
}

void FruitField::init() {
    if ((_focusBorder = findImage("combo_super"))) {
        _focusBorder->setVisible(false);
        cellEffectsLayer()->add(_focusBorder);
    }
    for (Slot slot : ALL_SLOTS)
        if (const Ref<Cell> cell = Cell::create(_level->ground[slot], _level->getGroundDataAt(slot)))
            addCell(cell, slot);
    // All cells must be laid first, because a platform looks up its slaves on the board and ends
    // its path at the slot where it stands.
    for (Cell* platform : getCellsByType(CELL_FLYING))
        static_cast<FlyingCell*>(platform)->parseConfig(*this);
    measure();
    // A failure to draw the back tiles is reported and the level goes on without them.
    try {
        drawBackTiles(*this, *backRect());
    } catch (const std::exception& error) {
        Autolog::sendLogToServer("createBack", error);
    }
}

/// Platforms may go anywhere, so with them the whole grid is used.
void FruitField::measure() {
    // The start begins too high and the end too low, so the first used slot sets both. Used slots
    // (2, 5) and (6, 1) give the corners (2, 1) and (6, 5). If no slot is used, the start stays
    // beyond the end.
    _startPos = {FIELD_MAX_SIZE, FIELD_MAX_SIZE};
    _endPos = {0, 0};
    const bool wholeGrid = _level->hasFlyItems();
    for (Slot slot : ALL_SLOTS) {
        if (wholeGrid || (!isNoneCell(slot) && !isWhiteCell(slot))) {
            _startPos = {std::min(_startPos.x, slot.x()), std::min(_startPos.y, slot.y())};
            _endPos = {std::max(_endPos.x, slot.x()), std::max(_endPos.y, slot.y())};
        }
    }
}

/// A white cell that is still needed stays where it is, and with it a spawn that the level put there.
void FruitField::rebaseWhiteCells() {
    Log::add(concat("rebase white cells. delete: ", getCellsByType(CELL_WHITE).size()));
    for (int x = 0; x < FIELD_MAX_SIZE; ++x) {
        bool aboveCell = false;
        // The column is climbed from the bottom, so `aboveCell` tells whether the slot below is
        // filled.
        for (Slot slot(x, FIELD_MAX_SIZE - 1); slot; slot = slot + NEAR_TOP) {
            if (isNoneCell(slot) && aboveCell)
                addCell(Cell::create(CELL_WHITE), slot);
            else if (isWhiteCell(slot) && !aboveCell)
                delCell(getCellAt(slot));
            // Read after the change: a white cell just added counts as a cell for the slot above.
            // With a cell in row 5 and holes in rows 4 to 0, all five holes therefore turn white,
            // while a deleted white cell counts as a hole again.
            aboveCell = !isNoneCell(slot);
        }
    }
    Log::add(concat("add: ", getCellsByType(CELL_WHITE).size()));
}

void FruitField::addCell(const Ref<Cell>& cell, Slot slot) {
    if (!slot) {
        Log::w("FruitField.addCell: point not found [x = -1, y = -1]. Cell not added");
        return;
    }
    putCell(*cell, slot);
    // A platform that has moved keeps its place in the drawing order.
    if (!cell->isWhiteCell() && cell->parent() != cellsLayer())
        cellsLayer()->add(cell);
    if (cell->isFlying())
        static_cast<FlyingCell&>(*cell).setCreateXY(slot);
    // Must follow `setCreateXY`, because a platform's road is looked up by the slot stored there.
    if (_hasRoads)
        cell->drawRoad();
    if (cell->iceEffect())
        cell->iceEffect()->setSlot(slot);
    // Once set, the mark stays with the cell, even when a platform carries it to another slot.
    cell->_isVoodooSpawn |= _level->voodooSpawns[slot] != 0;
    cell->setPosition(slot.corner());
}

void FruitField::delCell(Cell* cell, bool keepGraphic) {
    if (!cell)
        return;
    // With `keepGraphic` the cell only leaves the grid; its picture and running tweens go on.
    // Otherwise the tweens go first, so that none is left working on a disposed cell.
    takeCell(*cell);
    if (!keepGraphic) {
        scheduler().removeTweens(cell);
        cell->dispose();
    }
}

bool FruitField::addFruit(const Ref<Fruit>& fruit, Slot slot) {
    if (!fruit) {
        Log::e("[FruitField]::addFruit - fruit is null");
        return false;
    }
    // A refused element is neither placed nor disposed; the caller still has it and must look at
    // the result.
    if (isNoneCell(slot) || !isEmptyCell(slot)) {
        Log::e("Can not add Fruit to Cell");
        return false;
    }
    putFruit(*fruit, slot);
    fruit->setPosition(slot.corner());
    fruit->ensureDrawn();
    fruitLayer()->add(fruit);
    return true;
}

bool FruitField::addStampFruit(const Ref<Fruit>& fruit, Slot slot) {
    const bool added = addFruit(fruit, slot);
    // A null element has already been refused by `addFruit`, so it is not touched here, and a
    // stamp that found no place is not counted.
    if (added && fruit->isStamp())
        _generator.incStampCount();
    return added;
}

void FruitField::delFruit(Fruit* fruit, bool keepGraphic) {
    // An element that is not the one in its own slot is ignored, so a stale pointer to one that
    // was replaced cannot remove its successor.
    if (!fruit || getFruitAt(fruit->slot()) != fruit)
        return;
    takeFruit(*fruit);
    if (!keepGraphic)
        fruit->dispose();
}

// The common part of the effect methods: it puts the effect in the layer at the cell's position
// and returns the cell, whose pointer the caller then sets. Without a cell the effect is disposed
// and null comes back, so the caller must not use it further.
Cell* FruitField::cellForEffect(DisplayObject& effect, Slot slot, Sprite& layer, const char* what) {
    Cell* cell = getCellAt(slot);
    if (!cell) {
        Log::e(concat("cant add ", what, " to cell"));
        effect.dispose();
        return nullptr;
    }
    keep(effect);
    layer.add(&effect);
    effect.setPosition(cell->position());
    return cell;
}

void FruitField::addCellEffect(const Ref<CellChainEffect>& chain, Slot slot) {
    // Chains on white cells are dropped without a log entry, unlike those on holes.
    if (isWhiteCell(slot)) {
        chain->dispose();
    } else if (Cell* cell = cellForEffect(*chain, slot, *fruitEffectsLayer(), "effect")) {
        replaceEffect(cell->_chain, chain.get());
        chain->playScale();
        if (Fruit* fruit = getFruitAt(slot))
            fruit->changeChildLifesTF();
    }
}

void FruitField::addMapleEffect(const Ref<CellMapleEffect>& maple, Slot slot) {
    if (Cell* cell = cellForEffect(*maple, slot, *fruitEffectsLayer(), "effect"))
        replaceEffect(cell->_maple, maple.get());
}

void FruitField::addFogEffect(const Ref<CellFogEffect>& fog, Slot slot) {
    if (Cell* cell = cellForEffect(*fog, slot, *fogsLayer(), "fog"))
        replaceEffect(cell->_fog, fog.get());
}

void FruitField::addIceEffect(const Ref<CellIceEffect>& ice, Slot slot) {
    if (Cell* cell = cellForEffect(*ice, slot, *iceLayer(), "ice"))
        replaceEffect(cell->_ice, ice.get());
}

void FruitField::addDoorEffect(const Ref<CellDoorEffect>& door, Slot slot) {
    if (Cell* cell = cellForEffect(*door, slot, *doorsLayer(), "door"))
        replaceEffect(cell->_door, door.get());
}

bool FruitField::canSwap(Slot slot) const {
    const Cell* cell = getCellAt(slot);
    const Fruit* fruit = getFruitAt(slot);
    return cell && fruit && fruit->canSwap() && !cell->isCovered();
}

bool FruitField::canChangeElement(const Cell* cell) const {
    const Fruit* fruit = cell ? getFruitAt(cell->slot()) : nullptr;
    return fruit && !cell->isCovered() && !cell->isStorage() && !fruit->kind().has(IRREPLACEABLE);
}

bool FruitField::canCover(Slot slot, Trait cover) const {
    const Cell* cell = getCellAt(slot);
    const Fruit* fruit = getFruitAt(slot);
    // An amulet of the last gradation is about to be collected.
    return cell && fruit && !cell->isWhiteCell() && !cell->isCovered() && !cell->isStorage() &&
           fruit->kind().has(cover) && fruit->fruitType() != AMULET;
}

Slot FruitField::canVerticalFall(Slot slot) const {
    const Fruit* fruit = getFruitAt(slot);
    const Cell* cell = getCellAt(slot);
    if (!fruit || !cell || !fruit->canFall())
        return {};
    // White and cloud cells are passed over, and the first other cell is the landing place. From
    // row 2 with a white cell in row 3 and a free cell in row 4 the result is row 4. A closed line
    // above or below row 3 stops the fall even though that cell is only passed.
    for (Slot below = slot + NEAR_BOTTOM; below; below = below + NEAR_BOTTOM) {
        const bool passed = isWhiteCell(below) || isCloudCell(below);
        if ((!passed && isBlockedCell(below)) || isCloseDoor(below, {NEAR_TOP, NEAR_BOTTOM}))
            return {};
        if (!passed)
            return cell->isCovered() || cell->isCantDropDown() || cell->isCloseDoor(NEAR_BOTTOM) ? Slot() : below;
    }
    return {};
}

void FruitField::setState(Ref<FieldState> state) {
    // The member is empty while the old state is destroyed, so a call back into the board finds no
    // current state and cannot destroy it twice.
    if (const Ref<FieldState> old = std::exchange(_state, nullptr)) {
        old->keepForTurn(); // it may be replaced from inside its own touch handler
        old->destroy();
    }
    // Set before `start`, so that the new state is already the current one when it runs.
    _state = state;
    if (state)
        state->start(*this);
}

void FruitField::setFocusCell(Slot slot) {
    if (slot && (isNoneCell(slot) || isWhiteCell(slot)))
        return;
    // The focus is remembered even when the frame's picture was not found.
    _focusCell = slot;
    if (!_focusBorder)
        return;
    _focusBorder->setVisible(static_cast<bool>(slot));
    // The check at the top guarantees a cell here. A cell at (100, 200) puts the frame at (96,
    // 196).
    if (slot)
        _focusBorder->setPosition(getCellAt(slot)->position() - Point{FOCUS_MARGIN, FOCUS_MARGIN});
}

void FruitField::setScaleCells(double scale) {
    for (Cell* cell : getAllCells())
        cell->setScaleForShaking(scale);
}

} // namespace game
