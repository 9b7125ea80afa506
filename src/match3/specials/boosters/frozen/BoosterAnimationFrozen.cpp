/*
 * Shows the frozen arrow's aim and shot over the board. init() lays a snow line on the rows that
 * have a real cell; a change of focus then swaps the glow at once and the lines after a short
 * wait. A use plays out the cursor and, a second later, shoot() starts the lines of the aimed row
 * and the next. The last of them to finish calls destroy(). The timers and tweens started here are
 * owned by _use.
 */
#include "match3/specials/boosters/frozen/BoosterAnimationFrozen.h"

#include "assets/TesselAtlas.h"
#include "core/log/Log.h"
#include "core/util/Printable.h"
#include "engine/base/Random.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/screen/FieldCursor.h"

namespace game {

namespace {

using namespace TesselAtlas;

constexpr BoosterFigure::Art FROZEN_CURSOR{ATLAS_BOOSTER_FROZEN_AND_LIGHTNING, SKELETON_BOOSTER_FROZEN_CURSOR,
                                           "BoosterFrostCursorShow", "BoosterFrostCursorIdle"};
constexpr double GLOW_ALPHA = 0.5, GLOW_FADE_TIME = 0.15;
constexpr double CURSOR_SNOW_FADE_TIME = 0.2;
constexpr double SNOWFLAKE_CHANCE = 0.3;
constexpr double LINES_DELAY_MS = 50;
constexpr double UPPER_ARROW_DELAY_MS = 1, LOWER_ARROW_DELAY_MS = 101;

// The snow line takes the first and last of these as its bounds and searches them by halves, so
// the cells of the row must come from left to right.
std::vector<int> realColumns(const FruitField& field, int row) {
    std::vector<int> columns;
    for (const Cell* cell : field.getRowCells(row))
        if (!cell->isWhiteCell())
            columns.push_back(cell->slot().x());
    return columns;
}

} // namespace

BoosterAnimationFrozen::BoosterAnimationFrozen() : BoosterAnimationBase(FROZEN_CURSOR) {}

void BoosterAnimationFrozen::init() {
    BoosterAnimationBase::init();
    for (int row = 0; row < FIELD_MAX_SIZE; ++row) {
        std::vector<int> columns = realColumns(field(), row);
        if (columns.empty())
            continue;
        const auto line = make<BoosterFrozenSnowFlowLine>(std::move(columns));
        line->setName(concat("snowLine", row));
        line->setTouchable(false);
        // The line starts at column 0 even if the row's first real cell lies further right,
        // because it places its snow by the absolute column.
        show(line, field().animationLayer(), Slot(0, row).corner());
        _lines[row] = line;
    }
}

void BoosterAnimationFrozen::startAnimateCursor(FieldCursor& cursor) {
    BoosterAnimationBase::startAnimateCursor(cursor);
    _cursorSnow = make<ArmatureAnimation>(ATLAS_BOOSTER_FROZEN_AND_LIGHTNING, SKELETON_BOOSTER_FROZEN_CURSOR_SNOW);
    _cursor->addAt(_cursorSnow, 0);
    _snowflakes.init(&cursor);
}

void BoosterAnimationFrozen::movedTo() {
    if (effectRandom() < SNOWFLAKE_CHANCE)
        _snowflakes.generate();
}

void BoosterAnimationFrozen::startAnimateUseBooster(Slot target) {
    // A missing cursor costs only its own animation; the shot below is scheduled all the same.
    if (!playCursor(target, "BoosterFrostCursorAction", [this] { discard(_cursor); }))
        Log::w("BoosterAnimationFrozen.startAnimateUseBooster: no cursor");
    _snowflakes.destroy();
    if (_cursorSnow)
        tween(_cursorSnow, CURSOR_SNOW_FADE_TIME)->to("alpha", 0)->owner(_use);
    const auto shootNow = [this, target] { shoot(target.y()); };
    call(ACTION_DELAY, shootNow, _use);
}

void BoosterAnimationFrozen::destroy() {
    _focus = {};
    _glow = _cursorSnow = nullptr;
    _snowflakes.destroy();
    _lines.clear();
    // instance() hands out a shared object, so a count left over here would keep the next shot
    // from reaching zero.
    _linesInAction = 0;
    BoosterAnimationBase::destroy();
}

void BoosterAnimationFrozen::setCellFocus(Slot slot) {
    if (std::exchange(_focus, slot) == slot)
        return;
    moveGlow();
    // A new focus within 50 ms replaces the wait of the one before, so a quick move across the
    // board does not flash the lines of each row it crosses. Losing the focus hides them without a
    // wait.
    cancel(_linesTimer);
    const auto showNow = [this] { showLines(); };
    if (_focus)
        _linesTimer = after(LINES_DELAY_MS, showNow, _use);
    else
        showLines();
}

void BoosterAnimationFrozen::moveGlow() {
    if (Sprite* old = std::exchange(_glow, nullptr)) {
        scheduler().removeTweens(old);
        tween(old, GLOW_FADE_TIME)->to("alpha", 0)->onDone([old] { old->dispose(); })->owner(_use);
    }
    if (!_focus)
        return;
    _glow = make<ArmatureAnimation>(ATLAS_BOOSTER_FROZEN_AND_LIGHTNING, SKELETON_BOOSTER_FROZEN_HIGHLITE);
    _glow->setTouchable(false);
    _glow->setAlpha(0);
    show(_glow, field().animationBackLayer(), _focus.center());
    tween(_glow, GLOW_FADE_TIME)->to("alpha", GLOW_ALPHA)->owner(_use);
}

void BoosterAnimationFrozen::showLines() {
    for (const auto& [row, line] : _lines) {
        if (_focus && (row == _focus.y() || row == _focus.y() + 1))
            line->show();
        else
            line->hide();
    }
}

void BoosterAnimationFrozen::shoot(int row) {
    discard(_glow);
    const auto lineEnded = [this] {
        if (--_linesInAction == 0)
            destroy();
    };
    for (const auto& [swept, delayMs] : {std::pair{row, UPPER_ARROW_DELAY_MS}, {row + 1, LOWER_ARROW_DELAY_MS}}) {
        if (!_lines.contains(swept))
            continue;
        ++_linesInAction;
        _lines[swept]->playAction(delayMs, OnComplete(lineEnded, _use));
    }
}

} // namespace game
