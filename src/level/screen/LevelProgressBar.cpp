#include "level/screen/LevelProgressBar.h"

#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/tween/Scheduler.h"
#include "level/screen/LevelAvatarBar.h"
#include "level/screen/ScreenGame.h"
#include "match3/play/VictoryCondition.h"
#include "match3/turn/FruitGame.h"
#include "rules/LevelParams.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

constexpr double TIME_BAR_TIME = 1;
constexpr int FIRST_LEVEL = 1;
constexpr double FIRST_LEVEL_SECOND_LAP = 413; ///< unfilled

/// Where the value stands between the two, from 0 to 1.
double shareOf(double value, double from, double to) {
    return to > from ? std::clamp((value - from) / (to - from), 0.0, 1.0) : 1;
}

void stop(const Ref<Tween>& running) {
    if (running)
        running->stop();
}

} // namespace

LevelProgressBar::LevelProgressBar(ScreenGame& screen, LevelAvatarBar& avatarBar)
    : _screen(screen), _avatarBar(avatarBar), _timeBar(&screen.node(Hud::LIMIT + ".PanelTimeMovesProgress")) {
    DisplayObject& frame = part("ProgressOver");
    frame.setTouchable(false);
    _length = (DimensionManager::isPortrait() ? frame.width() : frame.height()) - 1;
    for (const char* hidden : {"ProgressBoss", "ProgressStarsOverflow", "IconHeartProgress"})
        part(hidden).setVisible(false);
}

LevelProgressBar::~LevelProgressBar() = default;

DisplayObject& LevelProgressBar::part(std::string_view name, int n) const {
    return _screen.node(concat(Hud::BAR, ".", name, n > 0 ? std::to_string(n) : ""));
}

DisplayObject& LevelProgressBar::progressFill() const {
    const FruitGame& game = *_screen.fruitGame();
    return part(game.isBossGame() && !game.isWinnerBonus() ? "ProgressBoss" : "Progress");
}

DisplayObject& LevelProgressBar::getProgressStarActive(int n) const {
    return part("ProgressStarActive", n);
}

/// A level that names fewer than three has the missing ones at its last.
std::array<double, LevelProgressBar::STARS> LevelProgressBar::thresholds() const {
    const std::vector<int>& percents = _screen.levelParams().scoreTargets;
    std::array<double, STARS> shares{1, 1, 1};
    for (std::size_t i = 0; i < shares.size() && !percents.empty(); ++i)
        shares[i] = percents[std::min(i, percents.size() - 1)] / 100.0;
    return shares;
}

bool LevelProgressBar::showsBossHealth() const {
    return _screen.levelParams().isBossLevel() && _screen.mode() != MODE_BOSS_BONUS;
}

double LevelProgressBar::unfilledAt(const DisplayObject& mark, double share) const {
    const DisplayObject& fill = progressFill();
    return DimensionManager::isPortrait() ? fill.x() + _length - (mark.x() + share * mark.width())
                                          : mark.y() + (1 - share) * mark.height() - fill.y();
}

double LevelProgressBar::getProgressYTo(double progress) const {
    const auto [first, second, third] = thresholds();
    const auto between = [this, progress](double from, double to, double unfilledFrom, double unfilledTo) {
        return std::clamp(std::lerp(unfilledFrom, unfilledTo, shareOf(progress, from, to)), 0.0, _length);
    };
    if (showsBossHealth()) // its heart lies over the beginning: only a fill of nothing at all ends there
        return progress > 0 ? between(0, first, unfilledAt(part("IconHeartProgress"), 1), 0) : _length;
    if (progress <= first)
        return between(0, first, _avatarBar.startOfRide(), unfilledAt(getProgressStarActive(1)));
    if (progress <= second)
        return between(first, second, unfilledAt(getProgressStarActive(1)), unfilledAt(getProgressStarActive(2)));
    if (progress <= third)
        return between(second, third, unfilledAt(getProgressStarActive(2)), 0);
    return between(third, 2 * third, _length, 0);
}

void LevelProgressBar::setProgress(double progress, bool instant) {
    double unfilled = getProgressYTo(progress);
    if (progress > thresholds().back() && !_isOverProgress)
        setOverProgressStars();
    if (_screen.levelParams().id() == FIRST_LEVEL && _screen.fruitGame()->victoryCondition()->check())
        unfilled = forFirstLevel(unfilled);

    stop(_tweenProgress);
    if (instant)
        clipProgress(unfilled);
    else
        _tweenProgress = tween(nullptr, DURATION_OF_ANIMATE_PROGRESS, "easeOut")
                             ->to([this] { return _unfilled; }, [this](double now) { clipProgress(now); }, unfilled)
                             ->onUpdate([this] { onUpdateStars(); })
                             ->owner(this);
    onUpdateStars();
    if (!showsBossHealth())
        _avatarBar.movePlayerOnProgressBar(unfilled);
}

/// Whoever wins the very first level is shown all three stars.
double LevelProgressBar::forFirstLevel(double unfilled) {
    Log::add("Start fix 1st level animation");
    if (_isOverProgress)
        return std::exchange(fixLostAnimation, true) ? unfilled : FIRST_LEVEL_SECOND_LAP;
    while (_starsLit < STARS)
        showStar(_starsLit + 1);
    return 0;
}

void LevelProgressBar::clipProgress(double unfilled) {
    _unfilled = unfilled;
    DisplayObject& fill = progressFill();
    Rect shown = fill.boundsIn(&fill, true);
    if (DimensionManager::isPortrait())
        shown.width = _length - unfilled;
    else
        shown.y = unfilled;
    fill.setClip(shown);
}

void LevelProgressBar::setTimeProgress(int used, int total) {
    stop(_tweenTime);
    const double top = _timeBar->boundsIn(_timeBar, true).height * shareOf(used, 0, total);
    _tweenTime = tween(nullptr, TIME_BAR_TIME, "easeOut")
                     ->to([this] { return _timeTop; }, [this](double now) { clipTime(now); }, top)
                     ->owner(this);
}

void LevelProgressBar::clipTime(double top) {
    Rect shown = _timeBar->boundsIn(_timeBar, true);
    shown.y = _timeTop = top;
    _timeBar->setClip(shown);
}

void LevelProgressBar::reset() {
    const bool boss = _screen.levelParams().isBossLevel();
    if (std::exchange(_isOverProgress, false))
        showUnlitStars(!boss);
    fixLostAnimation = false;
    part("ProgressStarsOverflow").setVisible(false);
    hideStars();
    setProgress(boss ? 1 : 0, true);
}

void LevelProgressBar::setBossMode() {
    part("IconHeartProgress").setVisible(true);
    part("ProgressBoss").setVisible(true);
    part("AvaChampion").setVisible(false);
    part("Progress").setVisible(false);
    showUnlitStars(false);
    hideStars();
}

void LevelProgressBar::setBossWinnerBonusMode() {
    part("IconHeartProgress").setVisible(false);
    part("ProgressBoss").setVisible(false);
    part("Progress").setVisible(true);
    showUnlitStars(true);
    clipProgress(_length);
}

void LevelProgressBar::onUpdateStars() {
    const FruitGame& game = *_screen.fruitGame();
    if (!game.victoryCondition() || _isOverProgress || (game.isBossGame() && !game.isWinnerBonus()))
        return;
    const int earned = std::min(STARS, game.levelParams()->getStars(game.calcScores()));
    while (_starsLit < earned)
        showStar(_starsLit + 1);
}

void LevelProgressBar::showStar(int n) {
    _starsLit = n;
    part("ProgressStarActive", n).setVisible(true);
    part("ProgressStarMark", n).setVisible(true);
    SoundManager::playSound(MSound::STAR_GET);
}

void LevelProgressBar::hideStars() {
    _starsLit = 0;
    for (int n = 1; n <= STARS; ++n)
        for (const char* name : {"ProgressStarActive", "ProgressStarMark"})
            part(name, n).setVisible(false);
}

void LevelProgressBar::showUnlitStars(bool shown) {
    for (int n = 1; n <= STARS; ++n)
        part("ProgressStarInactive", n).setVisible(shown);
}

void LevelProgressBar::setOverProgressStars() {
    _isOverProgress = true;
    _screen.setMode(MODE_WINNER_BONUS);
    hideStars();
    showUnlitStars(false);
    part("ProgressStarsOverflow").setVisible(true);
}

} // namespace game
