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
    /// The columns that hold a real cell, from the left; at least one.
    explicit BoosterFrozenSnowFlowLine(std::vector<int> columns) : _columns(std::move(columns)) {}
    void made() override;
    void dispose() override;

    // While the player aims. Both are ignored once the action has begun.
    void show();
    void hide();

    /// The arrow flies while the snow fades; `onComplete` comes when it has.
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
