#pragma once

#include "match3/board/covers/CellEffect.h"
#include "rules/LevelRecords.h"

#include <functional>
#include <vector>

namespace game {

class DoorEffectAnimation;

/// What a door button asks of all doors on the board.
struct DoorCommand {
    Slot button;
    int color = COLOR_NONE;
    bool open = true;
    bool leftRight = true;  ///< the lines on the left and right sides are meant
    bool topBottom = false; ///< those on the top and bottom sides
    /// Called once for each line that opens, when its star has reached the button; so never, or many times.
    std::function<void()> onCollected;
};

/// The coloured lines on the sides of one cell. A closed line is a wall; all start closed. Doors take no hits.
class CellDoorEffect : public CellEffect {
public:
    /// Without any line in its settings it gets a red one on top.
    explicit CellDoorEffect(const DoorEntry* config);
    ~CellDoorEffect() override;
    void made() override;

    // A side without a line is open.
    bool hasDoor(Direction side) const { return lineAt(side) != nullptr; }
    bool isOpen(Direction side) const;
    /// −1 without a line.
    int getColor(Direction side) const;
    bool openAll() const;
    bool isCloseAllDoors() const;

    void setDoorsState(const DoorCommand& command);
    /// Whether that command would call back for one of its lines.
    bool answers(const DoorCommand& command) const;

private:
    struct Line : DoorLine {
        bool open = false;
        Ref<DoorEffectAnimation> image;
    };

    const Line* lineAt(Direction side) const;
    static bool isMeant(const Line& line, const DoorCommand& command);
    void draw(Line& line);
    void setLineState(Line& line, const DoorCommand& command);
    void addCollectAnimations(const Line& line, const DoorCommand& command);

    std::vector<Line> _lines;
};

} // namespace game
