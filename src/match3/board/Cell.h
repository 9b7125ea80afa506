#pragma once

#include "engine/display/Sprite.h"
#include "match3/board/Spawn.h"
#include "match3/board/fruit/Hit.h"

#include <optional>
#include <string>

namespace eng {
class Image;
}

namespace game {

class CellChainEffect;
class CellDoorEffect;
class CellFogEffect;
class CellIceEffect;
class CellMapleEffect;
class StorageFruit;
struct PlatformEntry;

/// A slot that can hold an element, with all that belongs to the place and not to the element: effects, spawn, road.
/// It says what may happen there, and passes a hit to its effects before the element gets it. A tray keeps its
/// element from falling; a white cell is invisible, holds nothing and lets pieces fall through.
class Cell : public Sprite {
public:
    /// None for a kind that is no cell.
    static Ref<Cell> create(int kind, const PlatformEntry* config = nullptr);
    explicit Cell(int kind);
    ~Cell() override;
    void made() override;
    void dispose() override;

    // What and where it is.
    int cellType() const { return _kind; }
    bool isWhiteCell() const { return _kind == CELL_WHITE; }
    bool isCantDropDown() const { return _kind == CELL_DROP_DOWN; }
    bool isFlying() const { return _kind == CELL_FLYING; }
    /// None while it is off the board.
    Slot slot() const { return _slot; }
    Fruit* fruit() const;
    std::string toString() const;
    /// Its effects, its arrow and its road move with it.
    void setX(double x) override;
    void setY(double y) override;

    // What its element may do.
    bool canFall() const { return !isCantDropDown() && (isWhiteCell() || !isCovered()); }
    bool canSwap() const { return !isWhiteCell() && !isCovered(); }
    bool canMatch() const { return !isWhiteCell() && !isDarkness() && !isMaple() && !isChainBlocked(); }
    bool canContainFruit() const { return !isWhiteCell(); }
    /// Whether a fall stops here.
    bool isBlocked() const;
    bool canInteractWithBooster(int boosterId) const;

    // What lies on it.
    /// By a chain, fog or maple leaves.
    bool isCovered() const { return isChained() || isDarkness() || isMaple(); }
    /// The same, but a chain counts only while it is whole.
    bool isShielded() const { return isChainBlocked() || isDarkness() || isMaple(); }
    bool isChained() const { return _chain != nullptr; }
    /// −1 without a chain.
    int chainLife() const;
    bool isDoubleChained() const { return chainLife() == 2; }
    bool isChainBlocked() const;
    bool isDarkness() const;
    bool isMaple() const { return _maple != nullptr; }
    CellMapleEffect* mapleEffect() const { return _maple; }
    CellFogEffect* fogEffect() const { return _fog; }
    CellIceEffect* iceEffect() const { return _ice; }
    CellDoorEffect* doorEffect() const { return _door; }
    /// Part of an element that stands in another cell.
    bool isStorage() const { return _storage != nullptr; }
    StorageFruit* storageFruit() const { return _storage; }
    void setStorageItem(StorageFruit* element) { _storage = element; }

    // Its door lines. Once the level is won the first three answer as if there were none.
    bool hasDoor(Direction side) const;
    bool isCloseDoor(Direction side) const;
    bool isCloseAllDoors() const;
    bool isDoor() const { return _door != nullptr; }
    bool openAllDoors() const;
    /// −1 without a line on that side.
    int getDoorColor(Direction side) const;
    /// Whether each of its sides that faces that way is open.
    bool canSwapThroughDoor(Slot from, Slot to) const;

    // Its spawn.
    const Spawn* spawn() const { return _spawn ? &*_spawn : nullptr; }
    /// 0 without one.
    int spawnId() const { return _spawn ? _spawn->id() : 0; }
    void setSpawn(Spawn spawn);
    bool isVoodooSpawn() const { return _isVoodooSpawn; }

    // Hits.
    /// Whether the element is hit, too: not behind a link, fog, leaves or a chain that holds.
    bool burnAtCell(const Hit& hit = {});
    /// A plain removal next to it: for the fog, else the leaves, else the chain.
    void burnNear();
    /// Its element has been destroyed.
    void burnIceAtCell();

    // Its look.
    virtual void doHighlight();
    virtual void unHighlight();
    void setScaleForShaking(double scale);

protected:
    virtual void draw();
    /// The slot whose road picture it shows.
    virtual Slot roadSlot() const { return _slot; }

private:
    friend class BoardGrid;
    friend class FruitField;

    void drawRoad();
    void drawExitArrow();
    void hitFog(int boosterId);
    void hitMaple(int boosterId);
    void placeAttachments();

    const int _kind;
    Slot _slot;
    std::optional<Spawn> _spawn;
    bool _isVoodooSpawn = false;
    Ref<Image> _arrow, _road;

    // The board keeps these alive for as long as the cell.
    CellChainEffect* _chain = nullptr;
    CellMapleEffect* _maple = nullptr;
    CellFogEffect* _fog = nullptr;
    CellIceEffect* _ice = nullptr;
    CellDoorEffect* _door = nullptr;
    StorageFruit* _storage = nullptr;
};

} // namespace game
