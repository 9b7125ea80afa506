#pragma once

#include "match3/animations/BoardLayers.h"
#include "match3/board/BoardGrid.h"
#include "match3/board/DoorAreas.h"
#include "match3/board/Generator.h"
#include "rules/LevelParams.h"

namespace game {

class FieldState;

/// The board of the running level. What is in its slots is `BoardGrid`, what its doors shut off `DoorAreas`, where
/// things are drawn `BoardLayers`; here things are put on it and taken off, and it says what may happen on a slot.
///
///     auto field = make<FruitField>(level);
///     field->init();
///     field->rebaseWhiteCells();
///     BoardBuilder::populate(*field);
class FruitField : public Sprite, public BoardGrid, public DoorAreas, public BoardLayers {
public:
    explicit FruitField(Ref<LevelParams> level);
    ~FruitField() override;
    void made() override;
    /// Ends its input state and all that it ever got.
    void dispose() override;
    /// The newest board, until it is disposed.
    static FruitField* current();

    LevelParams& level() const { return *_level; }
    Generator& generator() { return _generator; }
    const Generator& generator() const { return _generator; }
    /// Carries the events of the level. The board itself sends none.
    Dispatcher* dispatcher() const { return _dispatcher.get(); }
    /// Whether the level has been won, so that all doors count as open.
    static bool isGameWin();

    // Cells.
    /// Lays the cells and the back tiles of the level's ground.
    void init();
    /// White cells are the holes that have a cell below them.
    void rebaseWhiteCells();
    /// Replaces the slot's cell without disposing it.
    void addCell(const Ref<Cell>& cell, Slot slot);
    void delCell(Cell* cell, bool keepGraphic = false);
    /// The corners of the part of the grid that is used, inclusive.
    GridPoint getFieldStart() const { return _startPos; }
    GridPoint getFieldEnd() const { return _endPos; }

    // Elements.
    /// Into an empty cell, on top of the other elements; false and logged otherwise.
    bool addFruit(const Ref<Fruit>& fruit, Slot slot);
    /// The same for a new element, which is counted as made when it is a stamp.
    bool addStampFruit(const Ref<Fruit>& fruit, Slot slot);
    /// With `keepGraphic` the picture stays where it is; otherwise the element is disposed.
    void delFruit(Fruit* fruit, bool keepGraphic = false);

    // Effects. On a hole they are logged and dropped.
    void addCellEffect(const Ref<CellChainEffect>& chain, Slot slot);
    void addMapleEffect(const Ref<CellMapleEffect>& maple, Slot slot);
    void addFogEffect(const Ref<CellFogEffect>& fog, Slot slot);
    void addIceEffect(const Ref<CellIceEffect>& ice, Slot slot);
    void addDoorEffect(const Ref<CellDoorEffect>& door, Slot slot);

    // What may happen on a slot.
    bool canSwap(Slot slot) const;
    /// Whether a new bee or a bullet may replace the cell's element.
    bool canChangeElement(const Cell* cell) const;
    bool canAddFog(Slot slot) const { return canCover(slot, TAKES_FOG); }
    bool canAddMaple(Slot slot) const { return canCover(slot, TAKES_MAPLE); }
    /// Where the slot's element lands when it falls straight down one step, or none.
    Slot canVerticalFall(Slot slot) const;

    /// Its cells take touches, whatever is or is not drawn on them.
    bool hits(Point local) override { return static_cast<bool>(localCoordsToXY(local)); }

    // Input. The old state is destroyed before the new one starts.
    void setState(Ref<FieldState> state);
    FieldState* currentState() const { return _state.get(); }
    /// None hides the frame; a hole or a white cell leaves it as it is.
    void setFocusCell(Slot slot);
    Slot focusCell() const { return _focusCell; }
    /// Keeps the seams between road pictures closed while the screen shakes; 1 when it is over.
    void setScaleCells(double scale);

    int lastSwapByBoosterID = 0; ///< the tornado's id while its swap is played out
    bool fogCleared = false;     ///< set when a fog dies; the fog's per-turn task reads and resets it

private:
    bool canCover(Slot slot, Trait cover) const;
    void measure();
    Cell* cellForEffect(DisplayObject& effect, Slot slot, Sprite& layer, const char* what);

    Ref<LevelParams> _level;
    Generator _generator{*_level};
    Ref<Dispatcher> _dispatcher;
    Ref<FieldState> _state;
    Ref<Image> _focusBorder;
    Slot _focusCell;
    GridPoint _startPos, _endPos;
    bool _hasRoads;
};

} // namespace game
