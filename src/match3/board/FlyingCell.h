#pragma once

#include "match3/board/Cell.h"
#include "rules/LevelRecords.h"

#include <optional>
#include <vector>

namespace game {

/// A platform: a cell that travels along a path, one slot a step, with all that is on it. Its slaves keep their places
/// beside it. It only knows its way; the per-turn task moves it.
class FlyingCell : public Cell {
public:
    explicit FlyingCell(const PlatformEntry* config);
    /// Once all cells exist, since slaves are looked up on the board.
    void parseConfig(const FruitField& field);

    /// It moves in the turns whose number is a multiple of this.
    int period() const { return _period; }
    /// Steps in such a turn, at least one.
    int speed() const { return _speed; }
    bool isSlave() const { return _isSlave; }
    const std::vector<FlyingCell*>& slaves() const { return _slaves; }
    /// The slot where it was first placed. Roads are drawn for that layout.
    Slot createXY() const { return _createXY; }
    void setCreateXY(Slot slot);

    /// A closed loop that starts with the next target; empty for one that never moves.
    const std::vector<Slot>& path() const { return _path; }
    /// It has made a step: the first target goes to the end.
    void advancePath();
    /// Whether a one-way platform must stay where it is instead of going to that target.
    bool isEndPoint(Slot target) const { return _startSlot && slot() != _startSlot && target == _startSlot; }

    void doHighlight() override;
    void unHighlight() override;

protected:
    void draw() override;
    Slot roadSlot() const override { return _createXY; }

private:
    void readSlaves(const FruitField& field);
    void closePath();

    std::optional<PlatformEntry> _config; ///< until it has been read
    int _period = 1;
    int _speed = 1;
    bool _isSlave = false;
    std::vector<FlyingCell*> _slaves;
    std::vector<Slot> _path;
    Slot _createXY;
    Slot _startSlot; ///< of a one-way platform
};

} // namespace game
