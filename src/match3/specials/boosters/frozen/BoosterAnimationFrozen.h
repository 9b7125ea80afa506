#pragma once

#include "match3/specials/boosters/BoosterAnimationBase.h"
#include "match3/specials/boosters/frozen/BoosterFrozenCursorFX.h"
#include "match3/specials/boosters/frozen/BoosterFrozenSnowFlowLine.h"

#include <map>

namespace game {

/// The frozen arrow's presenter: a frost glow on the aimed cell, and a band of snow with an arrow along its row and
/// the row below. It reports nothing; the booster's task times its hits itself.
class BoosterAnimationFrozen : public BoosterAnimationBase {
public:
    /// Seconds from the use until the arrows fly.
    static constexpr double ACTION_DELAY = 1;

    BoosterAnimationFrozen();
    static BoosterAnimationFrozen& instance() { return shared<BoosterAnimationFrozen>(); }

    void init() override;
    void startAnimateCursor(FieldCursor& cursor) override;
    /// Now and then the cursor sheds a snowflake. The aim, whose cursor is hidden, does not report its moves.
    void movedTo(); ///< nothing here calls it
    void startAnimateFocusCell(Slot slot) override { setCellFocus(slot); }
    void unHightlightAll() override { setCellFocus({}); }
    void startAnimateUseBooster(Slot target);
    void destroy() override;
    bool endsByItself() const override { return true; }

private:
    void setCellFocus(Slot slot);
    void moveGlow();
    void showLines();
    void shoot(int row);

    Slot _focus;
    Ref<Sprite> _glow;
    Ref<Sprite> _cursorSnow;
    BoosterFrozenCursorFX _snowflakes;
    std::map<int, Ref<BoosterFrozenSnowFlowLine>> _lines; ///< by row, for those that have a real cell
    int _linesTimer = 0;
    int _linesInAction = 0;
};

} // namespace game
