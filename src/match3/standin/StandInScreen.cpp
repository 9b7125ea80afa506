/*
 * Stands between the running level and a screen without visible counters: what the game reports is
 * kept in `_shown`, and changed() tells a derived screen to look again. made() builds the layers
 * and empty boxes, and start() then hands the level and the board layer to the game. Flights take
 * their targets from the centres of the boxes. Button presses are checked against `_shown` and the
 * field's state, then passed on to the game as events.
 */
#include "match3/standin/StandInScreen.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/util/Printable.h"
#include "engine/display/Quad.h"
#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/supers/BlueCursor.h"
#include "match3/board/FieldCursor.h"
#include "match3/board/FieldState.h"
#include "match3/board/FruitField.h"
#include "match3/host/GoalFlights.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelPlayer.h"
#include "match3/host/LevelTutorial.h"
#include "match3/turn/FruitGame.h"
#include "match3/turn/GameScreenEvent.h"
#include "match3/turn/LevelState.h"
#include "match3/turn/goals/VictoryCondition.h"
#include "match3/turn/limits/LoseCondition.h"
#include "rules/LevelParams.h"

#include <algorithm>

namespace game {

namespace {

constexpr Rect SCREEN{0, 0, 1080, 1920};
constexpr Rect BOARD{54, 500, 972, 972};
// The boss box ends at 330 + 320 = 650, so the board moves down from 500 to 660 to stay clear of
// it.
constexpr Rect BOARD_UNDER_BOSS{54, 660, 972, 972};
constexpr Rect CLOCK{806, 122, 230, 230};
constexpr Rect PROGRESS{190, 42, 700, 64};
constexpr Rect BOSS{380, 330, 320, 320};
constexpr Rect FIRST_GOAL{53, 160, 164, 142};
constexpr double GOAL_STEP = 166;
constexpr Rect FIRST_STAR{495, 26, 90, 90};
constexpr double STAR_STEP = 170;
constexpr Rect FIRST_BOOSTER{35, 1680, 196, 196};
// The four boosters start at 35, 247, 459 and 671, and the last one ends at 867.
constexpr double BOOSTER_STEP = 212;

constexpr double CURSOR_GLIDE_TIME = 0.3;
constexpr int LEVELS_PER_LOCATION = 15;
constexpr int FIRST_MINE_LEVEL = 10000;

Rect shifted(Rect box, double dx) {
    box.x += dx;
    return box;
}

Point centerOf(const Sprite* box) {
    // The size comes from the first child, the quad that addBox() puts in, so whatever fills a box
    // later must be added after it. Without a box the result is the default point.
    return box ? box->toGlobal(box->at(0)->bounds().center()) : Point();
}

/// The boss that ends a location, met for the first time.
bool opensLocation(const LevelParams& level) {
    const LevelPlayer& player = *levelHost().player;
    const int number = level.levelNumber;
    // Only the last three digits count towards the location: 2030 gives 30, a multiple of 15,
    // while 2035 leaves 5 and does not match.
    return level.isBossLevel() && number % 1000 % LEVELS_PER_LOCATION == 0 && number < FIRST_MINE_LEVEL &&
           number >= player.mirelLevel() && player.winCount(number) == 0;
}

} // namespace

void StandInScreen::made() {
    Sprite::made();
    add(make<Quad>(SCREEN.width, SCREEN.height, 0, 0)); // so that it hears every touch
    // The order of adding is the drawing order: boxes at the back, then the board, then the
    // cursor.
    for (Ref<Sprite>* layer : {&_backLayer, &_boardLayer, &_frontLayer})
        add(*layer = make<Sprite>());

    _boxes.clock = addBox(CLOCK);
    _boxes.progress = addBox(PROGRESS);
    _boxes.boss = addBox(BOSS);
    for (int i = 0; i < GoalSlots::MAX_INGRID_COUNT; ++i)
        _boxes.goals[i] = addBox(shifted(FIRST_GOAL, i * GOAL_STEP));
    for (int i = 0; i < STARS; ++i)
        _boxes.stars[i] = addBox(shifted(FIRST_STAR, i * STAR_STEP));
    for (int i = 0; i < std::ssize(BOOSTERS); ++i)
        _boxes.boosters[i] = addBox(shifted(FIRST_BOOSTER, i * BOOSTER_STEP));
    // The game comes last, as it is given this screen and may ask for the layers and boxes.
    _game = make<FruitGame>(*this);
}

/// Boxes lie behind the board, so what flies from there is seen above them.
Ref<Sprite> StandInScreen::addBox(Rect place) {
    const auto box = make<Sprite>();
    box->add(make<Quad>(place.width, place.height, 0, 0));
    box->setPosition(place.x, place.y);
    _backLayer->add(box);
    return box;
}

void StandInScreen::dispose() {
    // The game is destroyed while the layers and boxes it works with still exist. It is absent if
    // made() never ran.
    if (_game)
        _game->destroy();
    removeCursor();
    Sprite::dispose();
}

void StandInScreen::start(Ref<LevelParams> level) {
    // This must be read before the level is moved into the game on the next line.
    _firstGame = level && opensLocation(*level);
    _game->startLevel(std::move(level), _boardLayer);
    checkHelper();
}

void StandInScreen::checkHelper() {
    // This screen has no helper of its own to launch, so the flag is set at once.
    _game->hasTutorLaunchedIfNeed = true;
}

void StandInScreen::reset() {
    // Only the goal slots survive, without their marks. Everything else falls back to its default,
    // including the locks, the waiting boosters, the panel and the boss bonus mode.
    _shown = Shown{std::move(_shown.slots)};
    _shown.slots.clearMarks();
    // Against a boss the progress starts full, elsewhere empty.
    _shown.progress = _game->isBossGame() ? 1 : 0;
    removeCursor();
    changed();
}

double StandInScreen::fieldScale() const {
    // A field of FIELD_MAX_SIZE cells fills the board's width; smaller fields keep the same cell
    // size.
    return BOARD.width / (FIELD_MAX_SIZE * CELL_WIDTH);
}

/// The cells that are in use sit in the middle.
void StandInScreen::updateFieldPos() {
    FruitField& field = *_game->field();
    // The last cell counts in full, hence the extra 1: columns 2 to 6 give (2 + 6 + 1) / 2 = 4.5
    // cell widths, the middle of column 4.
    const Point middle = (field.getFieldStart() + field.getFieldEnd() + GridPoint{1, 1}).corner() * 0.5;
    field.setScale(fieldScale());
    field.setPosition((_game->isBossGame() ? BOARD_UNDER_BOSS : BOARD).center() - middle * fieldScale());
}

void StandInScreen::setTimeProgress(int total, int left) {
    _shown.limitTotal = total;
    _shown.limitLeft = left;
    changed();
}

void StandInScreen::stopTimer() {
    _game->loseCondition()->stopTime();
}

int StandInScreen::starsShown() const {
    // A boss level has no stars until its bonus mode begins, since its progress starts at 1 and
    // would otherwise show them at once.
    if (!_game->levelParams() || (_game->isBossGame() && !_shown.bossBonusMode))
        return 0;
    // Stars are looked up by whole percent: a progress of 0.666 becomes 66.6 and counts as 67.
    return _game->levelParams()->getStars(toInt32(roundHalfUp(_shown.progress * 100)));
}

void StandInScreen::setScore(int score) {
    set(_shown.score, score);
    // This runs even when the score is the same as before, unlike changed().
    if (_game->isDominoLevel())
        _game->updateScores();
}

void StandInScreen::victoryChange(int type, int count, int need, Shape shape) {
    if (_shown.slots.show(type, shape, count, need))
        changed();
}

void StandInScreen::victoryMark(int type, Shape shape) {
    // A goal that is already met is left alone, so the sound plays once for each goal.
    if (GoalSlots::Goal* goal = _shown.slots.find(type, shape); goal && !goal->met) {
        SoundManager::playSound(MSound::GET_VEG_ALL);
        set(goal->met, true);
    }
}

int StandInScreen::getContainerIndex(int type, int gradation) const {
    return _shown.slots.getContainerIndex(type, gradation);
}

Sprite* StandInScreen::goalBox(int index) const {
    return index >= 0 && index < GoalSlots::MAX_INGRID_COUNT ? _boxes.goals[index].get() : nullptr;
}

Point StandInScreen::getCoordOfCondition(int type, int gradation, Shape shape) {
    // Combination goals take the first boxes and the others follow. With two combinations,
    // container index 1 means box 3. A shape without a goal of its own falls through to the lookup
    // by type.
    GoalSlots& slots = _shown.slots;
    if (shape != Shape::None)
        if (const auto* goal = slots.find(_game->victoryCondition()->getCombinationColorByType(shape, type), shape))
            return centerOf(goalBox(static_cast<int>(goal - slots.goals().data())));
    const int index = getContainerIndex(type, gradation);
    // The check comes before the sum: -1 plus two combinations would point at box 1, which belongs
    // to a combination.
    return index < 0 ? Point() : centerOf(goalBox(slots.combinationCount() + index));
}

void StandInScreen::flyToGlory(DisplayObject* element, int type, Shape shape, bool count) {
    // The goal counts at launch, not on arrival. An element without a parent is counted but does
    // not fly, except on domino levels.
    if (count)
        GoalFlights::count(*element, type, shape);
    if (element->parent() || _game->isDominoLevel())
        GoalFlights::launch(*element, type, shape, getCoordOfCondition(type, GoalFlights::bonusOf(*element), shape));
}

void StandInScreen::flyToBoss(DisplayObject* element, int type, bool count) {
    // The bonus is added for fruits whatever `count` says; other elements have none to give.
    if (const auto* fruit = dynamic_cast<Fruit*>(element))
        _game->setBonusSuperScore(_game->bonusSuperScore() + fruit->bonusSuperScore());
    if (count)
        GoalFlights::count(*element, type, Shape::None);

    const Sprite* box = goalBox(getContainerIndex(type, GoalFlights::bonusOf(*element)));
    // A puzzle piece without a box flies to the boss instead. Any other type without one is
    // disposed of here, because no flight takes it over.
    if (box || type == PUZZLE) {
        GoalFlights::launch(*element, type, Shape::None, centerOf(box ? box : _boxes.boss.get()),
                            [this] { bossDamage(); });
    } else {
        Log::e(concat("ScreenGame.flyToBoss no boss item container for this type :", type));
        element->dispose();
    }
}

void StandInScreen::flyTimeToGlory(Fruit* element, int color, int seconds) {
    GoalFlights::launchTime(*element, color, seconds, centerOf(_boxes.clock));
}

void StandInScreen::flyFrogToGlory(Fruit* frog, int jumps, std::function<void()> onArrived) {
    GoalFlights::launchFrog(*frog, jumps, centerOf(_boxes.clock), std::move(onArrived));
}

const std::vector<Ref<DisplayObject>>& StandInScreen::flyingFruits() const {
    return GoalFlights::flying();
}

void StandInScreen::playBossAttack(std::function<void()> onDone) {
    // There is no attack to watch, so the callback is scheduled with no delay.
    call(0, std::move(onDone), levelOwner());
}

void StandInScreen::updateBoosters(int) {
    // The id is ignored: one refresh frees the buttons of all waiting boosters.
    _shown.waitingBoosters.clear();
    changed();
}

Sprite* StandInScreen::getBoosterItem(int boosterId) {
    const auto place = std::find(BOOSTERS.begin(), BOOSTERS.end(), boosterId);
    return place == BOOSTERS.end() ? nullptr : _boxes.boosters[place - BOOSTERS.begin()].get();
}

void StandInScreen::setWantUseBoosterID(int boosterId) {
    _shown.wantedBooster = boosterId;
    if (boosterId == NO_BOOSTER)
        _shown.panelVisible = false;
    changed();
}

void StandInScreen::pressBooster(int boosterId) {
    // A press needs a field state in which no booster is activated yet, and a booster that is
    // owned or free in the tutorial.
    const FieldState* state = _game->field() ? _game->field()->currentState() : nullptr;
    const bool owned =
        levelHost().player->getCountById(boosterId) > 0 || levelHost().tutorial->isFreeBooster(boosterId);
    if (!state || !owned || _shown.boostersLocked || _shown.waitingBoosters.contains(boosterId) ||
        state->boosterActivated())
        return;
    // This is read before the event goes out, as its handlers may change the wanted booster.
    const bool withdraws = _shown.wantedBooster == boosterId;
    GameScreenEvent::send(*this, GameScreenEvent::USE_BOOSTER, boosterId);
    if (withdraws)
        return;
    // This follows the event because cancelling an earlier booster on the way may clear the wanted
    // one.
    setWantUseBoosterID(boosterId);
    showPanelApply(false);
}

void StandInScreen::showPanelApply(bool keepCancelHidden) {
    _shown.panelVisible = true;
    _shown.applyVisible = false;
    // A cancel button that is already visible stays so even when `keepCancelHidden` is true; the
    // flag only stops a hidden one from appearing.
    _shown.cancelVisible = _shown.cancelVisible || !keepCancelHidden;
    changed();
}

void StandInScreen::pressApply() {
    if (!_shown.panelVisible || !_shown.applyVisible)
        return;
    SoundManager::playSound(MSound::CLICK);
    set(_shown.panelVisible, false);
    // The panel is hidden before the event, so a handler that shows it again has the last word.
    GameScreenEvent::send(*this, GameScreenEvent::APPLY_BOOSTER);
}

void StandInScreen::pressCancel() {
    if (_shown.panelVisible && _shown.cancelVisible)
        onBoosterCancelHandler();
}

void StandInScreen::onBoosterCancelHandler() {
    SoundManager::playSound(MSound::CLICK);
    // Here the event goes first, so the panel ends up hidden whatever the handlers did to it.
    GameScreenEvent::send(*this, GameScreenEvent::NOT_APPLY_BOOSTER);
    set(_shown.panelVisible, false);
}

void StandInScreen::addCursor(int) {
    removeCursor();
    _cursor = make<FieldCursor>();
    // Index 0 puts the cursor behind anything else on the front layer.
    _frontLayer->addAt(_cursor, 0);
}

void StandInScreen::addFruitCursor(int type) {
    addCursor(NO_BOOSTER);
    if (type == FRUIT_BLUE_S)
        _cursor->add(make<BlueCursor>());
}

void StandInScreen::setCursorAlpha(double alpha) {
    if (_cursor)
        _cursor->setAlpha(alpha);
}

void StandInScreen::changeCursor(Point point) {
    if (!_cursor)
        return;
    const FruitField& field = *_game->field();
    // Over a cell the cursor snaps to the centre of that cell; elsewhere it follows the point
    // itself.
    const Slot slot = field.localCoordsToXY(field.toLocal(point));
    const Point target = toLocal(slot ? field.toGlobal(slot.center()) : point);
    // An earlier glide must stop first, or two tweens would pull the cursor to different places.
    scheduler().removeTweens(_cursor);
    tween(_cursor, CURSOR_GLIDE_TIME, "easeOut")->to("x", target.x)->to("y", target.y)->owner(_cursor);
}

void StandInScreen::setCursorPos(Slot slot) {
    if (!_cursor || !slot)
        return;
    // Without this a glide that is still running would carry the cursor away from its new
    // position.
    scheduler().removeTweens(_cursor);
    _cursor->setPosition(toLocal(_game->field()->toGlobal(slot.center())));
}

void StandInScreen::removeCursor() {
    // The member is emptied before the cursor is disposed of, so further calls do nothing.
    if (_cursor)
        std::exchange(_cursor, nullptr)->dispose();
}

} // namespace game
