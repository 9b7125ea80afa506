#pragma once

#include "match3/board/covers/CellEffect.h"
#include "match3/play/OnItsWay.h"
#include "rules/LevelRecords.h"

#include <functional>
#include <vector>

namespace game {

class IceVineAnimation;
class Task;

/// Ice with a frozen vine, under the element of its cell. One or two pieces destroyed on it free the vine. The ices of
/// a group are collected together when all are free, and count as one.
class CellIceEffect : public CellEffect {
public:
    static constexpr const char* QUEST_ICON = "flower_icon";
    using Collected = std::function<void(Sprite* flown, int type)>;

    /// `strength`: the hits that it takes, 1 or 2.
    CellIceEffect(Slot slot, const IceEntry* config, int strength);
    ~CellIceEffect() override;
    void dispose() override;

    // At level start, when all ices exist: each forms its group, then each is shown.
    void parseConfig();
    void show();

    Slot slot() const { return _slot; }
    /// Its platform has moved.
    void setSlot(Slot slot) { _slot = slot; }
    /// Hits until the vine is free.
    int hitsLeft() const;
    /// Free, and waiting for its group.
    bool isCollectState() const { return _state == State::Collect; }
    /// Its hit completed the group, so it is the one that counts.
    bool isMainEffect() const { return _isMain; }

    void damage();
    bool isIdle() const;
    void playIdle();
    /// The flower's flight to the goal, whose target is a point on the screen.
    void playCollect(Point target, Collected onDone);

private:
    enum class State { Remove, Collect, Cracked, Frozen };

    /// Which pictures join it to its neighbours in the group.
    struct Outline {
        int corner;
        int vine;
    };

    Outline outline() const;
    void draw();
    void createVine();
    void showCrack(bool vineFree);

    bool isGroupFree() const;
    void collectGroup();
    void holdTurn();
    void releaseTurn();

    // The steps of collecting one ice, in their order.
    void collect(double delay);
    void melt();
    void wither();
    void burst();

    Slot _slot;
    std::vector<Slot> _configuredGroup;
    std::vector<Weak<CellIceEffect>> _group; ///< by slot, itself included; empty for a single ice
    State _state;
    bool _isMain = false;
    int _corner = 0; ///< fixed when it is shown
    Ref<DisplayObject> _image;
    Ref<IceVineAnimation> _vine; ///< from the first hit on
    Ref<Task> _waitTask;
    Ref<OnItsWay> _flower; ///< from the last hit until it counts
};

} // namespace game
