#include "mines/screen/MineMapMarker.h"

#include "core/text/FontManager.h"
#include "engine/display/Glow.h"
#include "engine/text/TextField.h"
#include "engine/tween/Scheduler.h"
#include "player/catalog/LocationList.h"
#include "player/model/UserLevels.h"
#include "rules/LevelParams.h"
#include "widgets/mine/MineController.h"

#include <numbers>

namespace game {
namespace {

struct StarLook {
    double rotation;
    double scale;
    double firstScale; ///< from which it comes in
    double x;          ///< from the first star, in widths of a star's picture
};

constexpr StarLook STARS[] = {
    {0, 0.5, 1, 0}, {std::numbers::pi / 12, 0.65, 1, 0.42}, {std::numbers::pi / 6 + 5, 0.9, 0.1, 0.98}};
constexpr double STARS_SECONDS = 2;

// Of the picture's height.
constexpr double NUMBER_SIZE = 0.35;
constexpr double NUMBER_TOP = 0.675;
constexpr Color NUMBER_COLOR = 0xF5CD22;
constexpr Color NUMBER_GLOW = 0xB87926;
constexpr double LOCKED_NUMBER_ALPHA = 0.7;

int indexInMine(int level) {
    return level % LocationList::MINE_RANK;
}

/// A level opens with the one before it; the last one with all four.
bool isOpen(int level) {
    const int index = indexInMine(level);
    const int needed = index == MineController::MINE_LEVELS_COUNT - 1 ? index : std::min(index, 1);
    for (int back = 1; back <= needed; ++back)
        if (!UserLevels::getLevelRecord(level - back))
            return false;
    return true;
}

} // namespace

MineMapMarker::MineMapMarker(LevelParams& level, AssetStores& assets)
    : PointButton(&assets), _numberLevel(level.id()), _shownNumber(level.shownNumber()),
      _levelOpen(isOpen(level.id())) {
    _typeLevel = level.gameType;
    level.mineLevelNumber = _shownNumber;
    setName(std::to_string(_numberLevel));
}

MineMapMarker::~MineMapMarker() = default;

void MineMapMarker::made() {
    eng::Button::made();
    updateTextures();
    image()->readSize();
    setEnabled(_levelOpen);
    placeStars(false);
    addNumber();
}

void MineMapMarker::dispose() {
    _stars = nullptr;
    PointButton::dispose();
}

Rect MineMapMarker::face() const {
    return image()->boundsIn(parent());
}

/// A kind that has no picture of its own never does.
bool MineMapMarker::looksOpen() const {
    const bool hasPicture = _typeLevel == LevelType::GAME_TYPE_STEP ||
                            std::string_view(textureOf(_typeLevel, true)) != POINT_FREESTEP_PASSED;
    return _levelOpen && hasPicture;
}

void MineMapMarker::addNumber() {
    const double width = image()->width(), height = image()->height();
    const auto number = make<TextField>(width, height, std::to_string(_shownNumber), FontManager::defaultFont(),
                                        NUMBER_SIZE * height, enabled() ? NUMBER_COLOR : WHITE);
    number->setName("number");
    number->setTouchable(false);
    number->setY(NUMBER_TOP * height);
    if (enabled())
        number->setFilters({make<Glow>(NUMBER_GLOW, 1, 6, 6, 10)});
    else
        number->setAlpha(LOCKED_NUMBER_ALPHA);
    add(number);
}

// Its stars

void MineMapMarker::clearLastStars() {
    discard(_stars);
}

void MineMapMarker::placeStars(bool animate) {
    clearLastStars();
    const int won = std::min<int>(UserLevels::getLevelStars(_numberLevel), std::size(STARS));
    if (won <= 0 || !enabled())
        return;
    _stars = make<Sprite>();
    _stars->setName("stars");
    _stars->setTouchable(false);
    for (int index = 0; index < won; ++index) {
        const Ref<Texture> picture = texture("ProgressStarActive" + std::to_string(index + 1));
        if (!picture)
            continue;
        const StarLook& look = STARS[index];
        const auto star = make<Image>(picture);
        star->setName(std::to_string(index));
        star->setSmoothing(Smoothing::Trilinear);
        star->centerPivot();
        star->setPosition((look.x - STARS[won - 1].x * 0.6) * picture->width(), -look.scale * picture->height() / 4);
        star->setRotation(look.rotation);
        star->setScale(animate ? look.firstScale : look.scale);
        if (animate) {
            star->setAlpha(0);
            tween(star, STARS_SECONDS, "easeOutBounce")->to("alpha", 1)->to("scale", look.scale)->owner(star);
        }
        _stars->add(star);
    }
    _stars->setX(image()->width() / 2);
    add(_stars);
}

// Drawing the eye

void MineMapMarker::initLevelPulseContainer() {
    if (DisplayObject* shine = addShine(Blend::Add))
        shine->setPosition(-shine->width() / 7, -shine->height() / 2);
}

} // namespace game
