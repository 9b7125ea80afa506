#include "standin/StandInScreen.h"

#include "engine/display/Quad.h"
#include "match3/board/FruitField.h"
#include "rules/LevelParams.h"

namespace game {

namespace {

constexpr Rect SCREEN{0, 0, 1080, 1920};
constexpr Rect BOARD{54, 500, 972, 972};
constexpr Rect BOARD_UNDER_BOSS{54, 660, 972, 972};
constexpr Rect CLOCK{806, 122, 230, 230};
constexpr Rect PROGRESS{190, 42, 700, 64};
constexpr Rect BOSS{380, 330, 320, 320};
constexpr Rect FIRST_GOAL{53, 160, 164, 142};
constexpr double GOAL_STEP = 166;
constexpr Rect FIRST_STAR{495, 26, 90, 90};
constexpr double STAR_STEP = 170;

Rect shifted(Rect box, double dx) {
    box.x += dx;
    return box;
}

} // namespace

void StandInScreen::made() {
    Sprite::made();
    add(make<Quad>(SCREEN.width, SCREEN.height, 0, 0)); // so that it hears every touch
    _clock = addBox(CLOCK);
    _bar = addBox(PROGRESS);
    _boss = addBox(BOSS);
    for (int i = 0; i < std::ssize(_goals); ++i)
        _goals[i] = addBox(shifted(FIRST_GOAL, i * GOAL_STEP));
    for (int i = 0; i < std::ssize(_stars); ++i)
        _stars[i] = addBox(shifted(FIRST_STAR, i * STAR_STEP));
    add(_boardLayer = make<Sprite>());
    _game = make<FruitGame>(*this);
}

/// Boxes lie behind the board, so what flies from there is seen above them.
Ref<Sprite> StandInScreen::addBox(Rect place) {
    const auto box = make<Sprite>();
    box->add(make<Quad>(place.width, place.height, 0, 0));
    box->setPosition(place.x, place.y);
    add(box);
    return box;
}

void StandInScreen::dispose() {
    _game->destroy();
    Sprite::dispose();
}

void StandInScreen::start(Ref<LevelParams> level) {
    _game->startLevel(std::move(level), _boardLayer);
    _game->checkHelper();
}

void StandInScreen::reset() {
    LevelScreen::reset();
    _progress = _game->isBossGame() ? 1 : 0;
    _bossBonusMode = false;
}

double StandInScreen::fieldScale() const {
    return BOARD.width / (FIELD_MAX_SIZE * CELL_WIDTH);
}

/// The cells that are in use sit in the middle.
void StandInScreen::updateFieldPos() {
    FruitField& field = *_game->field();
    const Point middle = (field.getFieldStart() + field.getFieldEnd() + GridPoint{1, 1}).corner() * 0.5;
    field.setScale(fieldScale());
    field.setPosition((_game->isBossGame() ? BOARD_UNDER_BOSS : BOARD).center() - middle * fieldScale());
}

void StandInScreen::setProgress(double value) {
    LevelScreen::setProgress(value);
    _progress = value;
}

Sprite* StandInScreen::getIngridContainer(int n) {
    return n >= 1 && n <= std::ssize(_goals) ? _goals[n - 1].get() : nullptr;
}

} // namespace game
