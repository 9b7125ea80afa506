#pragma once

#include "match3/board/covers/CellEffect.h"

namespace game {

/// A heap of one to three leaves that freezes the element under it. Every hit knocks one leaf off, and every leaf
/// counts for the goal.
class CellMapleEffect : public CellEffect {
public:
    static constexpr const char* LOG_CH = "[CellMapleEffect]";
    static constexpr const char* DEFAULT_ICON = "Leaf_1";

    explicit CellMapleEffect(int code);
    void made() override;

    int life() const { return _life; }
    bool wantDie() const { return _life == 0; }
    void damage(int boosterId = NO_BOOSTER);

private:
    void draw();
    void collectLeaf();

    int _life;
    Ref<DisplayObject> _image;
};

} // namespace game
