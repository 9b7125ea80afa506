#pragma once

#include "engine/display/Sprite.h"
#include "match3/specials/supers/FieldStateSuperAim.h"

#include <vector>

namespace game {

/// The board while the player chooses the ray of a green super; the ray under the pointer shines. Sends
/// "greenTouchCell".
class FieldStateSuperGreenWait : public FieldStateSuperAim {
public:
    static constexpr double FADE_DURATION = 0.5;
    static constexpr double ACTIVE_ALPHA = 0.7;

    explicit FieldStateSuperGreenWait(Slot pos);
    void start(FruitField& field) override;
    void destroy() override;

    /// The cell of the super.
    Slot pos() const { return _pos; }

protected:
    void onPointer(const Pointer& pointer) override;
    void onTap(Slot slot) override;

private:
    struct Line {
        Direction way;
        Ref<Sprite> layer;
    };

    /// Made when it is first asked for.
    Sprite* lineAlong(Direction way);
    Ref<Sprite> drawLine(Direction way) const;

    Slot _pos;
    std::vector<Line> _lines;
    Sprite* _shownLine = nullptr;
};

} // namespace game
