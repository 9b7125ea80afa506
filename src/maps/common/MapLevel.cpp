#include "maps/common/MapLevel.h"

#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/text/FontManager.h"
#include "engine/display/Glow.h"
#include "engine/text/TextField.h"
#include "engine/tween/Scheduler.h"
#include "maps/common/LevelStars.h"
#include "player/model/UserLevels.h"
#include "rules/LevelParams.h"
#include "ui/effects/particles/ParticleManager.h"
#include "widgets/level/LevelFacts.h"

namespace game {
namespace {

constexpr double LOCKED_ALPHA = 0.5;

constexpr double NUMBER_SIZE = 0.55; ///< of the picture's height
constexpr double NUMBER_LIFT = 5;
constexpr double LOCKED_NUMBER_ALPHA = 0.7;
constexpr Color NUMBER_DARK = 0x3B1736;

constexpr Point SHINE_PLACE{-14, -54}; ///< in low-resolution art

constexpr std::pair<std::string_view, Color> GLOW_COLORS[] = {
    {LevelType::GAME_TYPE_BOSS, 0xF01E22},   {LevelType::GAME_TYPE_TIME, 0x89E10F},
    {LevelType::GAME_TYPE_DOMINO, 0xFC2FEC}, {LevelType::GAME_TYPE_RUNES, 0x00C4C9},
    {LevelType::GAME_TYPE_STEP, 0x14A8EA},
};

Color glowColorOf(std::string_view gameType) {
    for (const auto& [type, color] : GLOW_COLORS)
        if (type == gameType)
            return color;
    return WHITE;
}

double layoutScale() {
    return DimensionManager::HD() ? 1 : DimensionManager::CONSTRUCTOR_ART_SCALE;
}

} // namespace

MapLevel::MapLevel(std::string id, Value point, Sprite* animatedLayer, AssetStores* assets)
    : PointButton(assets), _point(std::move(point)), _animatedLayer(animatedLayer), _numberLevel(Value(id).toInt()) {
    setName(std::move(id));
}

MapLevel::~MapLevel() = default;

void MapLevel::made() {
    eng::Button::made();
    readLevel();
    updateTextures();
    image()->readSize();
    takePlaceAndSize();
    setEnabled(looksOpen());
    addShadow();
    refreshNumber();
    on(ADDED_TO_STAGE, this, &MapLevel::placeNumber);
    on(REMOVED_FROM_STAGE, this, &MapLevel::takeNumberAway);
}

void MapLevel::dispose() {
    _animatedLayer.reset();
    _glow = nullptr;
    dropStars();
    discard(_number);
    PointButton::dispose();
}

void MapLevel::readLevel() {
    if (_numberLevel <= 0) {
        _typeLevel = LevelType::GAME_TYPE_STEP;
        return;
    }
    try {
        const Ref<LevelParams> level = LevelParams::getLevelById(_numberLevel);
        _typeLevel = level->gameType;
        _groundMap = level->groundVV();
    } catch (const std::exception& error) {
        Log::e("[MapLevel]::init - WARNING: levels.json old.  \n No level!", error.what());
    }
}

bool MapLevel::looksOpen() const {
    return LevelFacts::isReached(_numberLevel);
}

void MapLevel::takePlaceAndSize() {
    if (const Value size = _point["c"][2]; size.isObject() && upTexture()) {
        setWidth(size["width"].toNumber());
        setHeight(size["height"].toNumber());
    }
    if (const Value corner = _point["m"]; corner.isObject())
        setPosition(corner["tx"].toInt(), corner["ty"].toInt());
}

void MapLevel::addShadow() {
    const Ref<Texture> picture = texture("PointShadow");
    if (!picture)
        return;
    const auto shadow = make<Image>(picture);
    shadow->setName("shadow");
    shadow->setTouchable(false);
    shadow->setY(imageHeight() - (shadow->height() + 2));
    addAt(shadow, 0);
}

// Bringing it up to date

void MapLevel::update(bool refreshImages, bool withStars) {
    _updated = true;
    _cleaned = false;
    if (refreshImages)
        updateTextures();
    setAlpha(enabled() ? 1 : LOCKED_ALPHA);
    refreshNumber();
    if (withStars)
        updateStar();
    else if (_stars)
        _stars->setVisible(false);
}

void MapLevel::clean() {
    if (std::exchange(_cleaned, true))
        return;
    _updated = false;
    if (_stars)
        _stars->removeAll(true);
    discard(_number);
}

void MapLevel::setVisible(bool visible) {
    eng::Button::setVisible(visible);
    if (_number)
        _number->setVisible(visible);
    if (_stars)
        _stars->setVisible(visible && !_isHideStars);
}

void MapLevel::setTouchable(bool) {
    Log::i("[MapLevel]::touchable");
}

// The number

TextField& MapLevel::textField() {
    if (!_number)
        refreshNumber();
    return *_number;
}

void MapLevel::refreshNumber() {
    if (!_number) {
        _number = make<TextField>(imageWidth(), imageHeight(), std::to_string(LevelFacts::shownNumber(_numberLevel)),
                                  FontManager::defaultFont(), NUMBER_SIZE * imageHeight(), WHITE);
        // The roads are light in one location and dark in the next: a halo, and a rim around that.
        _number->setFilters({make<Glow>(NUMBER_DARK, 1, 3, 3, 10), make<Glow>(NUMBER_DARK, 1, 3, 3, 10)});
        _number->setName("number" + name());
        _number->setWrap(false);
        _number->setTouchable(false);
        _number->centerPivot();
    }
    _number->setAlpha(enabled() ? 1 : LOCKED_NUMBER_ALPHA);
    placeNumber();
}

void MapLevel::placeNumber() {
    if (!_number)
        return;
    _number->setPosition(x(), y() + imageHeight() / 2 - NUMBER_LIFT);
    if (parent())
        parent()->add(_number);
}

void MapLevel::takeNumberAway() {
    if (_number)
        _number->removeFromParent();
}

// The stars

void MapLevel::updateStar(bool animate) {
    const int won = UserLevels::getLevelStars(_numberLevel);
    if (won <= 0 || !enabled())
        return dropStars();
    if (!_stars)
        _stars = make<LevelStars>();
    if (!_isHideStars)
        _stars->setVisible(true);
    _stars->draw(won, assets(), animate);
    _stars->setPosition(x() - _stars->span() / 2, y() - imageHeight());
    if (_animatedLayer)
        _animatedLayer->add(_stars);
}

void MapLevel::hideStars() {
    if (!_stars)
        return;
    _stars->setVisible(false);
    _isHideStars = true;
}

void MapLevel::dropStars() {
    discard(_stars);
}

// Drawing the eye

void MapLevel::initLevelPulseContainer() {
    DisplayObject* shine = addShine(Blend::Screen);
    if (!shine)
        return;
    shine->setPosition(SHINE_PLACE * DimensionManager::scaleFactor());
    if (_animatedLayer) {
        _animatedLayer->add(this);
        _animatedLayer->add(&textField());
    }
}

void MapLevel::burst() {
    ParticleManager::throwSparks(_animatedLayer,
                                 {x() - imageWidth() / 2, y() - imageHeight() / 2, imageWidth(), imageHeight()});
}

void MapLevel::startGlowEffect() {
    if (std::exchange(_isGlowing, true))
        return;
    _glow = make<Glow>(enabled() ? glowColorOf(_typeLevel) : WHITE, 1, 0, 0);
    setFilter(_glow);
    blurGlowTo(5, 0.3);
}

void MapLevel::endGlowEffect() {
    if (std::exchange(_isGlowing, false) && _glow)
        blurGlowTo(0, 0.4);
}

void MapLevel::blurGlowTo(double blur, double seconds) {
    scheduler().removeTweens(_glow);
    tween(_glow, seconds)->to("blurX", blur)->to("blurY", blur)->owner(this);
}

// Place and size

void MapLevel::setPosition(int left, int top) {
    setPivot(image()->width() / 2, image()->height() / 2);
    eng::Button::setPosition(left + imageWidth() / 2, top + imageHeight() / 2);
    placeNumber();
}

double MapLevel::imageWidth() const {
    return image()->width() * scaleX();
}

double MapLevel::imageHeight() const {
    return image()->height() * scaleY();
}

double MapLevel::getWidth() const {
    return _point["c"][2]["width"].toNumber() * layoutScale();
}

double MapLevel::getHeight() const {
    return _point["c"][2]["height"].toNumber() * layoutScale();
}

} // namespace game
