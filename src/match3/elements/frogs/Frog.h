#pragma once

#include "match3/board/fruit/Fruit.h"
#include "ui/animation/IAnimation.h"

namespace game {

class FrogAnimation;

/// A piece that climbs: after every move it trades places with the piece above it. When nothing is left above it, it
/// escapes, and the level is lost unless the player goes on. Then another takes its place where a goal needs it.
class Frog : public Fruit {
public:
    static constexpr const char* DEFAULT_ICON = "frog_all";

    explicit Frog(int color);
    ~Frog() override;
    /// Turns a piece into a frog of the same colour.
    static Ref<Frog> replace(Fruit& piece);

    // What it does in this turn; ask in this order.
    /// Whether it escapes.
    bool isLose() const;
    /// Whether it jumps. Asking ends its being new.
    bool isAvaliableForAction();
    /// The element above it, past any white cells, when that can be swapped.
    Fruit* swapFruit() const;
    /// It was made in this turn, and sits that out.
    void isNew() { _isNew = true; }

    void animateJump();

    // Its escape.
    /// It turns, hops to the moves counter and freezes over a vortex; then `onLose` is called.
    void animateLose(OnComplete onLose);
    /// After the last hop.
    void stopAnimation();
    /// The level goes on: the frog leaves the board, the pieces will fall, and another may take its place.
    void continueLevel();
    /// Where one goes, and where the other comes.
    void showLightVortex() const;

protected:
    void draw() override;

private:
    Slot firstSlotAbove() const;
    void hopAway();

    Ref<FrogAnimation> _skin;
    OnComplete _onLose;
    bool _isNew = false;
};

} // namespace game
