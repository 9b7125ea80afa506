#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

namespace game {

/// What follows the player's aim above the board while a booster or a super waits for a target. The screen moves it
/// as a whole; touches pass through it.
class FieldCursor : public Sprite {
public:
    void made() override {
        Sprite::made();
        setName("FieldCursor");
        setTouchable(false);
    }

    void attachCursorAniamtion(const Ref<Sprite>& cursor) {
        _animatedCursor = cursor;
        add(cursor);
    }
    Sprite* animatedCursor() const { return _animatedCursor.get(); } ///< nothing here calls it

private:
    Ref<Sprite> _animatedCursor;
};

} // namespace game
