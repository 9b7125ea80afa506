#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

#include <array>
#include <string_view>

namespace eng {
class DisplayObject;
class Tween;
} // namespace eng

namespace game {

class LevelAvatarBar;
class ScreenGame;

/// The star bar, with a small one for what remains of the limit. The fill reaches each star's centre at that star's
/// percent; past the third it begins a second lap. While a boss is fought it is the boss's health.
class LevelProgressBar : public Object {
public:
    static constexpr double DURATION_OF_ANIMATE_PROGRESS = 0.5;
    static constexpr int STARS = 3;

    LevelProgressBar(ScreenGame& screen, LevelAvatarBar& avatarBar);
    ~LevelProgressBar() override;

    // Showing.
    /// 1 is all goals met.
    void setProgress(double progress, bool instant = false);
    void setTimeProgress(int used, int total);
    /// No stars, the first lap, and an empty bar; a boss's is full.
    void reset();
    void setBossMode();
    void setBossWinnerBonusMode();

    // Places.
    /// How much of the bar stays unfilled.
    double getProgressYTo(double progress) const;
    DisplayObject& progressFill() const;
    DisplayObject& getProgressStarActive(int n) const;

private:
    DisplayObject& part(std::string_view name, int n = 0) const;
    std::array<double, STARS> thresholds() const;
    bool showsBossHealth() const;
    /// When the fill ends at that share of a mark on the bar.
    double unfilledAt(const DisplayObject& mark, double share = 0.5) const;
    double forFirstLevel(double unfilled);
    void clipProgress(double unfilled);
    void clipTime(double top);

    void onUpdateStars();
    void showStar(int n);
    void hideStars();
    void showUnlitStars(bool shown);
    void setOverProgressStars();

    ScreenGame& _screen;
    LevelAvatarBar& _avatarBar;
    Ref<DisplayObject> _timeBar;
    Ref<Tween> _tweenProgress, _tweenTime;
    double _length = 0;
    double _unfilled = 0;
    double _timeTop = 0;
    int _starsLit = 0;
    bool _isOverProgress = false; ///< in the second lap
    bool fixLostAnimation = false;
};

} // namespace game
