#include "mines/screen/MineMapMarker.h"

#include "assets/AssetStores.h"
#include "assets/TesselAtlas.h"
#include "core/text/FontManager.h"
#include "engine/animation/FrameClip.h"
#include "engine/base/Random.h"
#include "engine/display/Glow.h"
#include "engine/formats/Numbers.h"
#include "engine/text/TextField.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "player/model/UserLevels.h"
#include "rules/LevelParams.h"
#include "ui/effects/particles/ParticleManager.h"
#include "ui/effects/particles/ParticlesPreset.h"
#include "widgets/map/PointTextures.h"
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

constexpr double SHINE_FPS = 20;
constexpr double SHINE_FADE_SECONDS = 0.5;

constexpr int BURSTS = 5;
constexpr double BURST_INTERVAL_MS = 100;
constexpr double BLINK_MS = 1000;

int indexInMine(int level) {
    return level % MineController::MINE_RANK;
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

bool isKnownKind(std::string_view gameType) {
    return gameType == LevelType::GAME_TYPE_STEP ||
           std::string_view(PointTextures::textureOf(gameType, true)) != PointTextures::POINT_FREESTEP_PASSED;
}

} // namespace

MineMapMarker::MineMapMarker(LevelParams& level, AssetStores& assets)
    : eng::Button(nullptr), _assets(&assets), _numberLevel(level.id()), _shownNumber(level.shownNumber()),
      _gameType(level.gameType), _levelOpen(isOpen(level.id())) {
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
    _assets.reset();
    _stars = nullptr;
    _shine = nullptr;
    eng::Button::dispose();
}

Rect MineMapMarker::face() const {
    return image()->boundsIn(parent());
}

Ref<Texture> MineMapMarker::texture(std::string_view name) const {
    return _assets ? _assets->getTexture(name) : nullptr;
}

void MineMapMarker::setOffState() {
    if (const Ref<Texture> picture = texture(PointTextures::textureOf(_gameType, false)))
        setUpTexture(picture);
}

void MineMapMarker::updateTextures() {
    if (const Ref<Texture> picture =
            texture(PointTextures::textureOf(_gameType, _levelOpen && isKnownKind(_gameType)))) {
        setUpTexture(picture);
        setDownTexture(picture);
    }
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
    if (_stars)
        std::exchange(_stars, nullptr)->dispose();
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

void MineMapMarker::blink() {
    if (pending(_blinkEnd))
        return;
    _blinkEnd = after(
        BLINK_MS, [] {}, this);
    burst();
    for (int later = 1; later < BURSTS; ++later)
        after(
            later * BURST_INTERVAL_MS, [this] { burst(); }, this);
}

void MineMapMarker::burst() {
    if (!parent())
        return;
    const Rect area = face();
    const int atX = toInt32(area.x + effectRandom() * area.width);
    const int atY = toInt32(area.y + effectRandom() * area.height);
    ParticleManager::createParticles(parent(), ParticlesPreset::CONVERT_MOVES_TO_SCORE, atX, atY);
}

void MineMapMarker::initLevelPulseContainer() {
    removeLevelPulseContainer();
    if (!_assets || !_assets->getTextureAtlas(TesselAtlas::ANIM_POINT_ATLAS_NAME))
        return;
    const auto shine = make<FrameClip>(_assets->getTextures("anim_point"), SHINE_FPS);
    shine->setName("shine");
    shine->setTouchable(false);
    shine->setBlend(Blend::Add);
    shine->setPosition(-shine->width() / 7, -shine->height() / 2);
    shine->setAlpha(0);
    tween(shine, SHINE_FADE_SECONDS)->to("alpha", 1)->owner(shine);
    scheduler().add(shine);
    addAt(_shine = shine, 0);
}

void MineMapMarker::removeLevelPulseContainer() {
    if (_shine)
        std::exchange(_shine, nullptr)->dispose();
}

} // namespace game
