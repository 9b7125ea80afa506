#pragma once

#include "match3/standin/StandInScreen.h"

#include <vector>

namespace game {

/// The strip above the board: the goals, the moves or seconds, and the bar with the three stars.
class LevelStrip : public Sprite {
public:
    /// Dresses the screen's boxes for that level.
    LevelStrip(const StandInScreen::Boxes& boxes, const LevelParams& level);

    void show(const StandInScreen::Shown& shown, int stars);
    TextField* limitNumber() const { return _limitNumber; }
    TextField* limitWord() const { return _limitWord; }

private:
    struct GoalView {
        TextField* counter;
        DisplayObject* check;
    };

    void made() override;
    void buildBar();
    void buildClock();
    void addGoal(const GoalSlots::Goal& goal);
    void showGoals(const StandInScreen::Shown& shown);
    void showStars(int stars, bool visible);
    /// How much of the bar a percent fills, so that it reaches each star at that star's threshold.
    double shareOfBar(double percent) const;
    void setFill(double share);

    const StandInScreen::Boxes& _boxes;
    std::vector<int> _starTargets;
    int _levelNumber;
    bool _boss;
    bool _domino;

    std::vector<GoalView> _goals;
    std::vector<DisplayObject*> _litStars;
    DisplayObject* _fill = nullptr;
    DisplayObject* _health = nullptr;
    DisplayObject* _potion = nullptr; ///< the clock's level of liquid
    TextField* _limitNumber = nullptr;
    TextField* _limitWord = nullptr;
    TextField* _points = nullptr; ///< of a domino level
    double _share = 0;            ///< of the bar, as it shows now
    double _wantedShare = -1;
};

} // namespace game
