#pragma once

#include "match3/board/covers/CellEffect.h"

namespace game {

/// A chain of one to three lives. It holds its element in place; only a chain that has been hit lets it match.
class CellChainEffect : public CellEffect {
public:
    static constexpr int START_LIFE = 3;

    /// A code that is no chain's gives no lives.
    explicit CellChainEffect(int code);
    void made() override;
    void dispose() override;

    int life() const { return _life; }
    bool blocked() const { return _life == START_LIFE; }
    bool wantDie() const { return _life == 0; }

    /// A hit on its cell takes one life; a booster takes all of a chain that is no longer whole.
    void damage(int boosterId = NO_BOOSTER);
    /// A removal next to it hurts only a whole chain.
    void burnNear();
    /// It has just been put on the board.
    void playScale();

private:
    void draw(int life);
    void playBreak();

    int _code;
    int _life;
    Ref<DisplayObject> _image;
    Ref<DisplayObject> _breakAnimation; ///< the last one; it lies in the animation layer
    Ref<Object> _scaleAnimation;
};

} // namespace game
