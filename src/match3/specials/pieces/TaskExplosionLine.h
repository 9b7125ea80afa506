#pragma once

#include "match3/cascade/removal/TaskExplosion.h"

namespace eng {
class Sprite;
}

namespace game {

/// A line piece clears its row or its column. Each side ends before a closed door and after a jewel.
class TaskExplosionLine : public TaskExplosion {
public:
    /// Also leaves a picture of the piece in its cell until the explosion begins.
    void setInitiatorType(int type) override;
    double leadInMs() const override { return 25; }

    void start() override;
    void destroy() override;

protected:
    TaskExplosionLine(Slot pos, Direction axis) : TaskExplosion(pos), _axis(axis) {}

private:
    void startAnim() override;
    std::vector<Slot> wantDestroy() override;
    void removePicture();

    Direction _axis;
    Ref<Sprite> _picture;
};

class TaskExplosionLineH : public TaskExplosionLine {
public:
    explicit TaskExplosionLineH(Slot pos = {}) : TaskExplosionLine(pos, NEAR_RIGHT) {}
};

class TaskExplosionLineV : public TaskExplosionLine {
public:
    explicit TaskExplosionLineV(Slot pos = {}) : TaskExplosionLine(pos, NEAR_BOTTOM) {}
};

} // namespace game
