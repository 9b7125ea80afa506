// An element's own pictures, and what they do while it waits.
#include "match3/board/fruit/Fruit.h"

#include "core/log/Log.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/looks/AddFruitAnimation.h"
#include "match3/board/fruit/looks/HotspotAnimation.h"
#include "match3/board/fruit/looks/HotspotAnimation4HV.h"
#include "match3/board/fruit/looks/HotspotAnimationL.h"
#include "match3/board/fruit/looks/HotspotAnimationSuper.h"
#include "match3/board/fruit/looks/HotspotAnimationT.h"

namespace game {
namespace {

constexpr std::string_view FRUIT_SCALE = "fruitScale";
constexpr int PLAIN_IDLE_PLAYS = 3;
constexpr double HINT_SCALE = 1.1, HINT_BEAT_SECONDS = 0.21, HINT_PAUSE_SECONDS = 0.7;
constexpr int HINT_BEATS = 6;
constexpr double HEATING_GLOW_EXTRA_SCALE = 0.1;

/// The bonus counter that a gradation code stands for.
int bonusOfCode(int type) {
    const int rank = rankFromType(type);
    return rank == RANK_GRADATION2 ? 1 : rank == RANK_GRADATION3 ? 2 : 0;
}

void raiseLineMark(Sprite& container) {
    if (DisplayObject* mark = container.find("lineMark"))
        container.add(mark);
}

} // namespace

Fruit::Fruit(int type, int color)
    : FieldElement(bonusOfCode(type) > 0 ? type - rankFromType(type) : type, color), _initialBonus(bonusOfCode(type)) {}

Fruit::~Fruit() = default;

void Fruit::made() {
    FieldElement::made();
    on(ADDED_TO_STAGE, this, &Fruit::ensureDrawn);
}

void Fruit::dispose() {
    scheduler().removeTweens(this);
    destroyHint();
    discard(_appearAnimation);
    destroyContainer();
    _heatingGlow = _thunderGlow = nullptr;
    FieldElement::dispose();
}

void Fruit::ensureDrawn() {
    if (std::exchange(_drawn, true))
        return;
    off(ADDED_TO_STAGE, this, &Fruit::ensureDrawn);
    draw();
    if (_initialBonus > 0 || scoreBonus() > 0)
        addBonusCounter(_initialBonus);
}

void Fruit::draw() {
    createContainer();
    _baseImage = getStaticIcon(id());
    if (_baseImage) {
        _overlay = getOverlay(id());
        stackIcon(*_container, id(), _baseImage, _overlay);
        _baseImage->setName(toString());
        drawTimeBadge();
    } else {
        Log::w("[Fruit] no image for type =", id());
    }
    if (isBombFruit() || isSuperFruit())
        playIdle();
}

void Fruit::createContainer() {
    destroyContainer();
    _container = make<Sprite>();
    _container->setPosition(HALF_CELL, HALF_CELL);
    add(_container);
}

void Fruit::destroyContainer() {
    destroyAnimations();
    discard(_container);
    _baseImage = _overlay = _counterImage = nullptr;
    _timeBadge = nullptr;
}

void Fruit::addCentered(DisplayObject& picture) {
    picture.centerPivot();
    _container->add(&picture);
}

void Fruit::bonusCounterChanged() {
    if (!_container)
        return;
    drawCounterImage();
    drawTimeBadge();
    playIdle();
}

void Fruit::drawCounterImage() {
    if (scoreBonus() == 0)
        return;
    if (!isColor(color())) {
        Log::e("Не нашел текстуру градации для цвета");
        return;
    }
    const Ref<Image> image = getStaticIcon((scoreBonus() == 1 ? RANK_GRADATION2 : RANK_GRADATION3) + color());
    if (!image) {
        Log::e("Не нашел текстуру градации!");
        return;
    }
    discard(_counterImage);
    _counterImage = image;
    addCentered(*image);
    raiseLineMark(*_container);
}

void Fruit::drawTimeBadge() {
    discard(_timeBadge);
    if (timeBonus() > 0 && _baseImage) {
        _timeBadge = getFullTimeIcon(color(), timeBonus());
        _container->add(_timeBadge);
    }
}

Image* Fruit::image() const {
    return _baseImage;
}

double Fruit::fruitScale() const {
    return _container ? _container->scale() : 1;
}

void Fruit::setFruitScale(double scale) {
    if (_container)
        _container->setScale(scale);
    if (_heatingGlow)
        _heatingGlow->setScale(scale + HEATING_GLOW_EXTRA_SCALE);
}

bool Fruit::setProp(std::string_view name, const Value& value) {
    if (name != FRUIT_SCALE)
        return FieldElement::setProp(name, value);
    setFruitScale(value.toNumber());
    return true;
}

Value Fruit::getProp(std::string_view name) const {
    return name == FRUIT_SCALE ? Value(fruitScale()) : FieldElement::getProp(name);
}

Sprite* Fruit::animationLayer() {
    return gameField() ? gameField()->animationLayer() : nullptr;
}

Sprite* Fruit::animationBackLayer() {
    return gameField() ? gameField()->animationBackLayer() : nullptr;
}

void Fruit::playIdle() {
    cleanAnimations();
    if (!_container)
        return;
    startIdle();
    if (!_animation)
        return;
    _state = State::Idle;
    if (_timeBadge)
        _container->add(_timeBadge);
    if (_overlay)
        _overlay->setVisible(false);
}

void Fruit::startIdle() {
    const OnComplete clean([this] { cleanAnimations(); }, this);
    switch (rank()) {
    case RANK_NONE:
    case RANK_TIME:
        _container->add(_animation = make<HotspotAnimation>(color(), scoreBonus(), PLAIN_IDLE_PLAYS, clean));
        break;
    case RANK_L:
        addBottleAnimation();
        _container->add(_animation = make<HotspotAnimationL>(color(), clean));
        break;
    case RANK_T: {
        addBottleAnimation();
        const auto glow = make<HotspotAnimationT>(color(), clean);
        glow->setBlend(Blend::Screen);
        _container->add(_animation = glow);
        if ((_backLight = glow->getBackLight()))
            _container->addAt(_backLight, 0);
        break;
    }
    case RANK_4H:
    case RANK_4V:
        _container->add(_animation = make<HotspotAnimation4HV>(rank(), color(), clean));
        addBottleAnimation();
        bringImageToTop();
        break;
    case RANK_S:
        startSuperIdle(HotspotAnimationSuper::STATE_IDLE);
        bringImageToTop();
        break;
    }
}

void Fruit::startSuperIdle(int state, Done onComplete) {
    destroyAnimations();
    _container->add(_animation = make<HotspotAnimationSuper>(color(), state, OnComplete(std::move(onComplete), this)));
    addBottleAnimation();
    _state = State::Idle;
}

void Fruit::addBottleAnimation() {
    _container->add(_simpleAnim = make<HotspotAnimation>(color(), scoreBonus()));
}

void Fruit::bringImageToTop() {
    if (_baseImage)
        _container->add(_baseImage);
    raiseLineMark(*_container);
}

void Fruit::destroyAnimations() {
    discard(_animation);
    discard(_simpleAnim);
    discard(_backLight);
}

void Fruit::cleanAnimations() {
    destroyAnimations();
    if (_baseImage)
        _baseImage->setVisible(!_counterImage);
    if (_overlay)
        _overlay->setVisible(true);
    _state = State::None;
}

void Fruit::playHint() {
    destroyHint();
    _state = State::Hint;
    pulseHint();
}

void Fruit::pulseHint() {
    if (!_container)
        return;
    const auto rest = [this] {
        _hintTween = tween(nullptr, HINT_PAUSE_SECONDS)->onDone([this] { pulseHint(); })->owner(this);
    };
    _hintTween = tween(_container, HINT_BEAT_SECONDS);
    _hintTween->to("scale", HINT_SCALE)->reverse()->repeat(HINT_BEATS)->onDone(rest)->owner(this);
}

void Fruit::destroyHint() {
    if (_state == State::Hint)
        _state = State::None;
    if (const Ref<Tween> hint = std::exchange(_hintTween, nullptr))
        hint->stop();
    if (_container)
        _container->setScale(1);
}

void Fruit::playScale(bool settleOnly) {
    if (!_container)
        return;
    discard(_appearAnimation);
    _appearAnimation =
        make<AddFruitAnimation>(_container, settleOnly, OnComplete([this] { discard(_appearAnimation); }, this));
}

} // namespace game
