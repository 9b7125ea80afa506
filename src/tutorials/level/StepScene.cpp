/*
 * Computes in global coordinates what the overlay of a step lights, what it leaves open to touch
 * and where its hand goes. The lit areas are gathered first, from pieces, screen items and marked
 * cells; the kind of the step then decides the hand. Everything is measured anew at each call, so
 * a resize or a new booster stage only needs another call.
 */
#include "tutorials/level/StepScene.h"

#include "core/text/LangManager.h"
#include "match3/board/FruitField.h"
#include "match3/play/PlayedLevel.h"
#include "match3/screen/LevelScreen.h"

namespace game {

namespace {

constexpr double BOSS_HOLE = 0.8;
constexpr double ITEM_MARGIN = 0.1; ///< of a cell
/// From the middle of a thing that is only talked about, so that the hand does not hide it.
constexpr double POINTING_OFFSET = 0.3;

// Negative amounts shrink the area instead, about the same middle.
Rect grown(Rect area, double x, double y) {
    return {area.x - x, area.y - y, area.width + 2 * x, area.height + 2 * y};
}

// Fills one scene and is then done with. It keeps references to the step, the screen and the
// board, so it must not outlive the call that makes it.
class SceneBuilder {
public:
    SceneBuilder(const LessonStep& step, LevelScreen& screen)
        : _step(step), _screen(screen), _field(*screen.fruitGame()->field()) {}

    TutorialOverlay::Scene build(BoosterStage stage) {
        _scene.sentence = LangManager::get(_step.token);
        _scene.showsSpeaker = _step.showsMirel;
        _scene.below = _step.below;
        _scene.subject = areaOf(_field.getFieldStart(), _field.getFieldEnd());

        // The order of lighting matters: a Tell step without a POINT has its hand on the first lit
        // area, so pieces come before items and items before marked cells.
        for (const Slot slot : _step.findPieces(_field))
            _scene.lit.push_back(areaOf(slot));
        lightItems();
        for (const Slot slot : ALL_SLOTS) {
            if (_step.marks[slot] != LessonStep::DARK)
                _scene.lit.push_back(areaOf(slot));
            // In a booster step the marked cells are lit but stay shut here; leadTo() opens one
            // target at a time.
            if (_step.canTouchCell(slot) && _step.kind() != LessonStep::Kind::Booster)
                _scene.open.push_back(areaOf(slot));
        }

        switch (_step.kind()) {
        case LessonStep::Kind::Booster: leadTo(stage); break;
        case LessonStep::Kind::Swap:
            // Two different ends lead the hand from one cell to the other; the other kinds give
            // the same point twice.
            _scene.hand = {marked(LessonStep::FIRST).center(), marked(LessonStep::TOUCH).center()};
            break;
        case LessonStep::Kind::Aim: break;
        case LessonStep::Kind::Tell:
            // An explicit POINT wins. With neither a mark nor anything lit, the scene has no hand.
            if (_step.find(LessonStep::POINT))
                pointAt(marked(LessonStep::POINT));
            else if (!_scene.lit.empty())
                pointAt(_scene.lit.front());
        }
        return _scene;
    }

private:
    Rect areaOf(GridPoint first, GridPoint last) const {
        // The last cell is included, hence one more in both directions: the single cell (2,3) runs
        // from corner (2,3) to corner (3,4). Converting both corners brings the board's scale into
        // the size.
        const Point from = _field.toGlobal(first.corner()), to = _field.toGlobal((last + GridPoint{1, 1}).corner());
        return {from.x, from.y, to.x - from.x, to.y - from.y};
    }
    Rect areaOf(Slot slot) const { return areaOf(slot.point(), slot.point()); }
    Rect marked(LessonStep::Mark mark) const { return areaOf(_step.find(mark)); }

    void light(const DisplayObject* item) {
        // The margin follows the board's scale, so it stays a tenth of a cell as drawn. An item
        // that the screen does not have is skipped.
        const double margin = ITEM_MARGIN * CELL_WIDTH * _screen.fieldScale();
        if (item)
            _scene.lit.push_back(grown(item->boundsIn(nullptr), margin, margin));
    }

    /// Weapons and combinations have no panel of their own behind them.
    void lightGoals() {
        const PlayedLevel& game = *_screen.fruitGame();
        if (!game.isBossGame() && !game.isDominoLevel()) {
            light(_screen.getIngridPanel(1)); // for the hand: the middle of the panel may be empty
            return light(_screen.getIngridBg(GoalSlots::MAX_INGRID_COUNT));
        }
        // Here each goal has a place of its own, numbered from 1, so only as many are lit as the
        // level has goals.
        for (int n = 1; n <= std::ssize(_screen.goalSlots().goals()); ++n)
            light(game.isBossGame() ? _screen.getBossItemContainer(n) : _screen.getIngridBg(n));
    }

    void lightItems() {
        if (_step.goals)
            lightGoals();
        if (_step.limit)
            light(_screen.limitPanel());
        if (const DisplayObject* boss = _step.boss ? _screen.bossFigure() : nullptr) {
            const Rect figure = boss->boundsIn(nullptr);
            // The hole is smaller than the figure: the cut is (1 - 0.8) / 2 = 0.1 a side, so a
            // figure 200 wide loses 20 left and right and keeps 160.
            const double cut = (1 - BOSS_HOLE) / 2;
            _scene.lit.push_back(grown(figure, -cut * figure.width, -cut * figure.height));
        }
    }

    /// Only what the hand is on can be touched.
    void leadTo(BoosterStage stage) {
        // The first cell is the default; only the second-cell stage takes TOUCH, and the two
        // button stages replace the target below.
        Rect target = marked(stage == BoosterStage::SecondCell ? LessonStep::TOUCH : LessonStep::FIRST);
        if (stage == BoosterStage::Button || stage == BoosterStage::Apply) {
            // The button's bounds are needed for the target, so it must exist: Lesson shows a
            // booster step only after getBoosterItem() has found one.
            const DisplayObject* button =
                stage == BoosterStage::Apply ? _screen.getApplyButton() : _screen.getBoosterItem(_step.booster);
            light(button);
            target = button->boundsIn(nullptr);
        }
        _scene.open = {target};
        _scene.hand = {target.center(), target.center()};
    }

    void pointAt(Rect thing) {
        // Down and to the right of the middle. The smaller side limits the sideways shift, so that
        // the hand stays near the middle of a wide panel: one of 200 by 100 gives (30, 30), not
        // (60, 30).
        const Point tip = thing.center() + Point{std::min(thing.width, thing.height), thing.height} * POINTING_OFFSET;
        _scene.hand = {tip, tip};
    }

    const LessonStep& _step;
    LevelScreen& _screen;
    const FruitField& _field;
    TutorialOverlay::Scene _scene;
};

} // namespace

TutorialOverlay::Scene sceneOf(const LessonStep& step, BoosterStage stage, LevelScreen& screen) {
    return SceneBuilder(step, screen).build(stage);
}

} // namespace game
