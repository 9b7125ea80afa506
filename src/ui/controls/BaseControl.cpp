#include "ui/controls/BaseControl.h"

#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "engine/base/Error.h"
#include "engine/display/ColorMatrix.h"
#include "engine/formats/Numbers.h"
#include "ui/effects/AttractionAnimation.h"

namespace game {

namespace {

constexpr double GREYED_SATURATION = -0.5;

Sprite* spriteOrThrow(DisplayObject* container) {
    if (Sprite* sprite = container ? container->asSprite() : nullptr)
        return sprite;
    const Error error("BaseControl parent is null");
    Log::e(error.message());
    Log::e("BaseControl", error);
    Autolog::sendLogToServer("BaseControl", error);
    throw error;
}

} // namespace

BaseControl::BaseControl(DisplayObject* container)
    : _parent(spriteOrThrow(container)), _origin{_parent->x(), _parent->y(), _parent->width(), _parent->height()},
      _area(_origin) {}

BaseControl::~BaseControl() = default;

void BaseControl::made() {
    _leaving = _parent->on(DisplayObject::REMOVED_FROM_STAGE, nullptr, [self = Ref(this)] { self->end(); });
    initialize();
}

void BaseControl::dispose() {
    const Ref<BaseControl> held = this;
    end();
    Dispatcher::dispose();
}

void BaseControl::end() {
    if (std::exchange(_ended, true))
        return;
    keepForTurn();
    if (_parent)
        _parent->off(_leaving);
    setAttractive(false);
    destroy();
}

void BaseControl::raise(std::string_view type, std::any data) {
    dispatch(UIControlEvent(type, std::move(data)));
}

// States

void BaseControl::setEnabled(bool enabled) {
    if (std::exchange(_enabled, enabled) != enabled && _parent)
        invalidateState();
}

void BaseControl::setActive(bool active) {
    if (std::exchange(_active, active) != active && _parent)
        invalidateState();
}

void BaseControl::setAlpha(double alpha) {
    if (std::exchange(_alpha, alpha) != alpha && _parent)
        invalidateState();
}

bool BaseControl::visible() const {
    return _parent && _parent->visible();
}

void BaseControl::setVisible(bool visible) {
    if (_parent)
        _parent->setVisible(visible);
    if (_attraction)
        _attraction->setVisible(visible);
}

bool BaseControl::touch() const {
    return _parent && _parent->touchable();
}

void BaseControl::setTouch(bool touch) {
    if (std::exchange(_touch, touch) != touch && _parent)
        _parent->setTouchable(touch);
}

void BaseControl::invalidateState() {
    Ref<ColorMatrix> grey;
    if (!_enabled || !_active) {
        grey = make<ColorMatrix>();
        grey->saturation(GREYED_SATURATION);
    }
    _parent->setFilter(grey);
    _parent->setTouchable(_enabled);
    _parent->setAlpha(_alpha);
}

// Place and size

void BaseControl::setX(double x) {
    _area.x = x;
    if (_parent)
        _parent->setX(x);
}

void BaseControl::setY(double y) {
    _area.y = y;
    if (_parent)
        _parent->setY(y);
}

void BaseControl::move(double x, double y) {
    _area.x = x;
    _area.y = y;
    if (_parent)
        invalidateMovement();
}

void BaseControl::invalidateMovement() {
    _parent->setPosition(_area.x, _area.y);
    _parent->setTouchable(_enabled);
}

void BaseControl::setSize(std::optional<double> width, std::optional<double> height) {
    noteSize(width.value_or(_origin.width), height.value_or(_origin.height));
    if (_parent)
        invalidateSize();
}

void BaseControl::noteSize(double width, double height) {
    _area.width = width;
    _area.height = height;
}

void BaseControl::invalidateSize() {
    _parent->setWidth(_area.width);
    _parent->setHeight(_area.height);
}

int BaseControl::viewWidth() const {
    return _parent ? toInt32(_parent->width()) : 0;
}

int BaseControl::viewHeight() const {
    return _parent ? toInt32(_parent->height()) : 0;
}

double BaseControl::getScale() const {
    return _parent && _parent->scaleX() == _parent->scaleY() ? _parent->scaleX() : 1;
}

void BaseControl::setScale(double scale) {
    if (_parent)
        _parent->setScale(scale);
}

// Drawing the eye

void BaseControl::setAttractive(bool attractive) {
    if (attractive && !_attraction && _parent && !_ended) {
        _attraction = make<AttractionAnimation>(_parent);
        _attraction->play();
    } else if (!attractive && _attraction) {
        std::exchange(_attraction, nullptr)->stop();
    }
}

void BaseControl::invalidateView() {
    if (!_attraction)
        return;
    setAttractive(false);
    setAttractive(true);
}

} // namespace game
