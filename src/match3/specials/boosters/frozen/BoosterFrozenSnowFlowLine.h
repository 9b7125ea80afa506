#pragma once

#include "match3/specials/boosters/BoosterFigure.h"
#include "rules/FruitConstants.h"

#include <vector>

namespace eng {
class Tween;
}

namespace game {

/// The band of drifting snow along one row, with the arrow that lies ready in it. It begins unseen.
class BoosterFrozenSnowFlowLine : public Sprite {
public:
    /// Of the bow's string, at the end of the arrow that lies ready.
    static constexpr Point STRING_PLACE{36, HALF_CELL};

    /// The columns that hold a real cell, from the left; at least one.
    explicit BoosterFrozenSnowFlowLine(std::vector<int> columns) : _columns(std::move(columns)) {}
    void made() override;
    void dispose() override;

    // While the player aims. Both are ignored once the action has begun.
    void show();
    void hide();

    /// The arrow is pulled back like that of a bow, for the shot that comes after so many seconds.
    void draw(double seconds);
    /// The snow fades and the arrow flies; `onComplete` comes at the end of its flight.
    void playAction(double arrowDelayMs, OnComplete onComplete);

private:
    void addSnow(Ref<DisplayObject> snow, int column);
    Tween* fadeTo(double alpha);

    const std::vector<int> _columns;
    Ref<Sprite> _snow;
    Ref<BoosterFigure> _arrow;
    bool _isAction = false;
};

} // namespace game
