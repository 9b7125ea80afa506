/*
 * Draws the goals, the clock and the progress bar into the screen's boxes and keeps them up to
 * date. The constructor copies what it needs from the level, made() builds the fixed parts, and
 * show(), which relies on them, applies a snapshot and adds the view of a goal when it first turns
 * up. The bar doesn't jump: show() sets the share it wants and a tween calls setFill() until it is
 * reached.
 */
#include "level/LevelStrip.h"

#include "core/text/LangManager.h"
#include "core/util/Printable.h"
#include "engine/tween/Scheduler.h"
#include "level/GoalIcon.h"
#include "level/Widgets.h"
#include "rules/LevelParams.h"

#include <algorithm>

namespace game {

using namespace Widgets;

namespace {

constexpr double FILL_TIME = 0.4;
constexpr double POP_TIME = 0.35;
constexpr double BAR_LENGTH = 700;

Rect extent(const DisplayObject& object) {
    return object.boundsIn(&object, true);
}

void pop(DisplayObject& object) {
    // An earlier pop may still be running, and two tweens would fight over the scale.
    scheduler().removeTweens(&object);
    object.setScale(1.5);
    tween(&object, POP_TIME, "easeOutBack")->to("scale", 1)->owner(&object);
}

/// Lets a picture swell about its middle.
DisplayObject* centered(DisplayObject* object) {
    // The centre is read before the pivot moves, so the picture stays where it was: one of 40 by
    // 40 at 100, 50 gets the position 120, 70 and the pivot 20, 20.
    object->setPosition(object->bounds().center());
    object->centerPivot();
    return object;
}

void reveal(DisplayObject& object, bool visible) {
    // Only the change from hidden to visible pops. show() repeats the same state many times, and
    // each call would otherwise start the effect again.
    if (visible && !object.visible())
        pop(object);
    object.setVisible(visible);
}

} // namespace

LevelStrip::LevelStrip(const StandInScreen::Boxes& boxes, const LevelParams& level)
    : _boxes(boxes), _starTargets(level.scoreTargets), _levelNumber(level.levelNumber), _boss(level.isBossLevel()),
      _domino(level.isDominoLevel()) {
    // Makes sure that there is one target for each star: a short list is filled up with its last
    // value, an empty one with 100, and a longer one is cut. So 40, 70 becomes 40, 70, 70.
    _starTargets.resize(StandInScreen::STARS, _starTargets.empty() ? 100 : _starTargets.back());
}

void LevelStrip::made() {
    Sprite::made();
    picture(*this, "HudTop", {-14, -13});
    picture(*this, "ContainerAllItems", {18, 126});
    for (int slot = 0; slot < GoalSlots::MAX_INGRID_COUNT - 1; ++slot) // the last tile is part of the panel
        picture(*_boxes.goals[slot], "IngridBg1", {});
    caption(*this, {10, 36, 180, 70}, 40, LangManager::get("level_text", _levelNumber));
    buildBar();
    buildClock();
    // The last goal box is given to the points here, and showGoals() leaves it out for the same
    // reason.
    if (_domino) {
        Sprite& box = *_boxes.goals.back();
        picture(box, "DominoPoints", {-8, 17});
        _points = caption(box, {6, 29, 136, 56}, 46);
        inkText(box, {14, 87, 120, 28}, 24, LangManager::get("score_win_lvl_text"));
    }
}

void LevelStrip::buildBar() {
    Sprite& bar = *_boxes.progress;
    // The order of adding is the order of drawing: both fills lie between the back and the cover,
    // and show() makes one of them visible.
    picture(bar, "ProgressBack", {});
    _fill = picture(bar, "Progress", {});
    _health = picture(bar, "ProgressBoss", {});
    picture(bar, "ProgressOver", {});
    setFill(0);
    for (int star = 0; star < StandInScreen::STARS; ++star) {
        Sprite& box = *_boxes.stars[star];
        picture(box, concat("ProgressStarInactive", star + 1), {});
        _litStars.push_back(centered(picture(box, concat("ProgressStarActive", star + 1), {})));
        _litStars.back()->setVisible(false);
        caption(box, {-10, 70, 110, 32}, 26, concat(_starTargets[star], "%"));
    }
}

void LevelStrip::buildClock() {
    Sprite& clock = *_boxes.clock;
    picture(clock, "PanelTimeMoves", {});
    _potion = picture(clock, "PanelTimeMovesProgress", {35, 24});
    picture(clock, "PanelTimeMovesOver", {});

    // The controller moves both texts to these x for some languages, so that is where they stand in their holders.
    const auto holder = [&clock](double x) {
        const auto sprite = make<Sprite>();
        sprite->setX(x);
        clock.add(sprite);
        return sprite.get();
    };
    _limitNumber = caption(*holder(38), {-8, 43, 170, 118}, 92);
    _limitWord = inkText(*holder(-29), {47, 164, 194, 40}, 30);
}

void LevelStrip::show(const StandInScreen::Shown& shown, int stars) {
    // In the bonus phase a boss level goes back to the score bar and its stars.
    const bool showsHealth = _boss && !shown.bossBonusMode;
    _health->setVisible(showsHealth);
    _fill->setVisible(!showsHealth);
    showStars(stars, !showsHealth);
    showGoals(shown);
    if (_points)
        _points->setText(std::to_string(shown.score));

    const Rect potion = extent(*_potion);
    // The part of the potion to cut off from above: with 5 of 20 moves left it is 0.75 of the
    // height, and the lowest quarter remains. A total of 0 counts as 1 to avoid dividing by it.
    const double gone = potion.height * (1 - 1.0 * shown.limitLeft / std::max(1, shown.limitTotal));
    _potion->setClip(Rect{0, gone, potion.width, potion.height - gone});

    // Health fills the bar evenly, while the score is bent to meet the stars.
    const double share = showsHealth ? shown.progress : shareOfBar(shown.progress * 100);
    // Stores the new goal of the tween and compares it with the old one. If it is the same, a
    // running tween is left to finish instead of starting over.
    if (std::exchange(_wantedShare, share) == share)
        return;
    scheduler().removeTweens(this);
    // It starts from the share on display, so a change in mid-tween goes on without a jump.
    tween(this, FILL_TIME, "easeOut")
        ->to([this] { return _share; }, [this](double s) { setFill(s); }, share)
        ->owner(this);
}

void LevelStrip::showStars(int stars, bool visible) {
    for (int star = 0; star < StandInScreen::STARS; ++star) {
        _boxes.stars[star]->setVisible(visible);
        reveal(*_litStars[star], star < stars);
    }
}

void LevelStrip::showGoals(const StandInScreen::Shown& shown) {
    const std::vector<GoalSlots::Goal>& goals = shown.slots.goals();
    const std::size_t places = _boxes.goals.size() - (_domino ? 1 : 0);
    for (std::size_t slot = 0; slot < std::min(goals.size(), places); ++slot) {
        // The goals come in order, so the first slot without a view is always the next to add. Its
        // icon then stays, and only the count and the check mark are updated.
        if (slot == _goals.size())
            addGoal(goals[slot]);
        // All goals of a boss share one count, which its bar shows.
        const std::string count = _boss ? "" : concat(goals[slot].count, "/", goals[slot].need);
        _goals[slot].counter->setText(count);
        reveal(*_goals[slot].check, goals[slot].met);
    }
}

void LevelStrip::addGoal(const GoalSlots::Goal& goal) {
    // The number of views is also the index of the next box, so the new view is stored only at the
    // end.
    Sprite& box = *_boxes.goals[_goals.size()];
    // A boss level shows no count under the icon, which therefore sits 12 lower.
    fit(box, goalIcon(goal.type, goal.shape), {26, _boss ? 15.0 : 3.0, 112, 112});
    TextField* counter = caption(box, {4, 89, 156, 48}, 38);
    DisplayObject* check = centered(picture(box, "IconCheck", {82, -14}));
    check->setVisible(false);
    _goals.push_back({counter, check});
}

// Interpolates between neighbouring stars. With targets of 50 and 80 at 0.4 and 0.7 of the bar, 65
// percent gives 0.4 + 0.3 * 15 / 30 = 0.55. From the last target on the bar is full.
double LevelStrip::shareOfBar(double percent) const {
    double fromPercent = 0;
    double fromShare = 0;
    for (int star = 0; star < StandInScreen::STARS; ++star) {
        const double share = (_boxes.stars[star]->at(0)->boundsIn(_boxes.progress).center().x) / BAR_LENGTH;
        // Being strict, this also passes over a star with the same target as the one before, whose
        // distance of 0 would be the divisor.
        if (percent < _starTargets[star])
            return fromShare + (share - fromShare) * (percent - fromPercent) / (_starTargets[star] - fromPercent);
        fromPercent = _starTargets[star];
        fromShare = share;
    }
    return 1;
}

void LevelStrip::setFill(double share) {
    _share = share;
    // Both fills are cut alike, though one is hidden, so either has the right length when show()
    // switches between them.
    for (DisplayObject* fill : {_fill, _health})
        fill->setClip(Rect{0, 0, BAR_LENGTH * share, extent(*fill).height});
}

} // namespace game
