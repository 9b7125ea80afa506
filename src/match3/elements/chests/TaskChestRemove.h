#pragma once

#include "match3/play/Task.h"
#include "rules/Slot.h"

#include <vector>

namespace game {

class Fruit;

/// What opened chests give: from each, bulbs fly to plain pieces and turn them into the chest's colour. Pieces that no
/// goal wants are taken first. The task ends when the last new piece has grown.
class TaskChestRemove : public Task {
public:
    struct OpenedChest {
        Slot slot;
        int color = COLOR_NONE;
        int count = 0;
    };

    /// The chest joins the task that is waiting; without one, one is queued ahead of all else, behind a pause.
    static void addChest(const OpenedChest& chest);

    void start() override;
    void destroy() override;

private:
    static std::vector<Fruit*> choosePieces(const OpenedChest& chest);
    void launch(const OpenedChest& chest, Fruit* piece);
    void replace(Fruit* piece, int color);
    void scale(Fruit* piece, double to, const char* curve, std::function<void()> then);
    void endConversion();
    void stopWaiting();

    std::vector<OpenedChest> _chests;
    int _dropCount = 0; ///< conversions that still play
};

} // namespace game
