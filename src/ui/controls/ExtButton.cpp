#include "ui/controls/ExtButton.h"

#include "engine/display/ColorMatrix.h"
#include "engine/display/Stage.h"
#include "engine/input/TouchEvent.h"
#include "ui/view/GUIUtil.h"

namespace game {

namespace {

constexpr double BRIGHTNESS[ExtButton::STATE_COUNT] = {0, 0.15, -0.15, 0};

/// None for the plain look: up and checked.
Ref<Filter> defaultFilter(ExtButton::State state, bool checked) {
    if (state == ExtButton::STATE_UP && checked)
        return nullptr;
    const auto filter = make<ColorMatrix>();
    filter->brightness(BRIGHTNESS[state]);
    if (!checked || state == ExtButton::STATE_DISABLED)
        filter->saturation(-1);
    filter->cache();
    return filter;
}

bool isFarFrom(const Rect& area, Point point) {
    constexpr double FAR = ExtButton::MAX_DRAG_DIST;
    return point.x < area.x - FAR || point.x > area.right() + FAR || point.y < area.y - FAR ||
           point.y > area.bottom() + FAR;
}

} // namespace

void ExtButton::dispose() {
    discard(_label);
    _clickCallbacks.clear();
    tearDown();
    Dispatcher::dispose();
}

// Setting it up

ExtButton* ExtButton::setView(DisplayObject* view) {
    listen(false);
    _animator.stop();
    if (_view)
        _view->dispose();
    _view = view ? view->asSprite() : nullptr;
    _stateViews = {};
    _label = nullptr;
    _hit = nullptr;
    if (!_view)
        return this;

    findChildren();
    updateView();
    updateText();
    listen(true);
    return this;
}

void ExtButton::findChildren() {
    for (int state = 0; state < STATE_COUNT; ++state) {
        for (const bool checked : {false, true}) {
            const auto& names = checked ? viewNames.checked : viewNames.normal;
            _stateViews[state][checked] = GUIUtil::getChildByPath(names[state], _view);
            if (!_stateViews[state][checked] && !_stateFilters[state][checked])
                _stateFilters[state][checked] = defaultFilter(State(state), checked);
        }
    }
    findLabel();
    _hit = GUIUtil::getChildByPath(viewNames.hit, _view);
}

void ExtButton::findLabel() {
    _label = dynamic_cast<TextField*>(GUIUtil::getChildByPath(viewNames.label, _view));
    _textBounds = _label ? _label->boundsIn(_view) : _view->boundsIn(_view);
}

ExtButton* ExtButton::setTextFieldName(std::string name) {
    viewNames.label = std::move(name);
    if (!_view)
        return this;
    const Ref<TextField> former = _label;
    findLabel();
    if (former && former != _label)
        former->dispose();
    return this;
}

ExtButton* ExtButton::setHit(Ref<DisplayObject> hit) {
    listen(false);
    if (_hit && _hit != hit)
        _hit->dispose();
    _hit = std::move(hit);
    listen(true);
    return this;
}

ExtButton* ExtButton::setStateFilter(State state, bool checked, Ref<Filter> filter) {
    if (filter)
        filter->cache();
    _stateFilters[state][checked] = std::move(filter);
    if (state == _currentState)
        updateView();
    return this;
}

ExtButton* ExtButton::setStateTween(State state, double introTime, TweenSettings::Numbers properties,
                                    double outroTime) {
    _stateTweens[state] = {.introTime = introTime, .outroTime = outroTime, .properties = std::move(properties)};
    return this;
}

ExtButton* ExtButton::click(std::function<void()> callback) {
    _clickCallbacks[++_lastClick] = std::move(callback);
    return this;
}

ExtButton* ExtButton::removeClick(ClickId id) {
    _clickCallbacks.erase(id);
    return this;
}

void ExtButton::listen(bool listen) {
    DisplayObject* node = target();
    if (!node)
        return;
    if (listen) {
        // A hit area inside the view would never hear a touch that the view takes as a whole.
        if (_view)
            _view->setTouchGroup(!_hit || !_view->contains(_hit));
        node->on(TouchEvent::TOUCH, this, &ExtButton::onTouch);
        node->on(DisplayObject::REMOVED_FROM_STAGE, this, &ExtButton::tearDown);
    } else {
        node->off(TouchEvent::TOUCH, this, &ExtButton::onTouch);
        node->off(DisplayObject::REMOVED_FROM_STAGE, this, &ExtButton::tearDown);
    }
}

void ExtButton::tearDown() {
    listen(false);
    endPress(false);
    _animator.stop();
    discard(_hit);
    discard(_view);
    for (const auto& filters : std::exchange(_stateFilters, {}))
        for (Filter* filter : filters)
            if (filter)
                filter->dispose();
}

// States

ExtButton* ExtButton::setChecked(bool checked) {
    if (std::exchange(_checked, checked) != checked)
        updateView();
    return this;
}

void ExtButton::setEnabled(bool enabled) {
    if (std::exchange(_enabled, enabled) == enabled)
        return;
    endPress(false);
    changeState(enabled ? STATE_UP : STATE_DISABLED);
}

void ExtButton::setUseHandCursor(bool use) {
    _useHandCursor = use;
    if (!use && _isOver)
        stage().setCursor("auto");
}

DisplayObject* ExtButton::shownObject() const {
    DisplayObject* child = _stateViews[_currentState][_checked];
    return child ? child : _view.get();
}

void ExtButton::updateView() {
    if (!_view)
        return;
    for (const auto& children : _stateViews) {
        for (DisplayObject* child : children) {
            if (child) {
                child->setVisible(child == shownObject());
                child->setFilter(nullptr);
            }
        }
    }
    _view->setFilter(nullptr);
    shownObject()->setFilter(_stateFilters[_currentState][_checked]);
}

void ExtButton::changeState(State state) {
    if ((!_enabled && state != STATE_DISABLED) || std::exchange(_targetState, state) == state)
        return;
    // An outro that is running already ends in whatever is the target by then.
    if (state != _currentState && !_animator.playingOutro())
        animate(false, [this] { onStateOut(); });
    else if (state == _currentState && _animator.playingOutro())
        animate(true);
}

void ExtButton::onStateOut() {
    if (std::exchange(_currentState, _targetState) == _targetState)
        return;
    updateView();
    animate(true);
}

void ExtButton::animate(bool intro, std::function<void()> onDone) {
    std::optional<TweenSettings>& settings = _stateTweens[_currentState];
    _animator.play(shownObject(), settings ? &*settings : nullptr, intro, std::move(onDone));
}

// The label

std::string ExtButton::text() const {
    return _label ? _label->text() : "";
}

void ExtButton::setText(std::string text) {
    if (text == _text)
        return;
    _text = std::move(text);
    for (const auto& filters : _stateFilters)
        for (Filter* filter : filters)
            if (filter)
                filter->cache();
    updateText();
}

ExtButton* ExtButton::setLabel(std::string text, LabelStyle style) {
    _labelStyle = std::move(style);
    setText(std::move(text));
    if (_label)
        applyLabelStyle();
    return this;
}

void ExtButton::setTextBounds(const Rect& bounds) {
    _textBounds = bounds;
    if (!_label)
        return;
    _label->setWidth(bounds.width);
    _label->setHeight(bounds.height);
    _label->setPosition(bounds.x, bounds.y);
}

void ExtButton::updateText() {
    if (!_label && _view && !_text.empty()) {
        _label = make<TextField>(_textBounds.width, _textBounds.height, "", _labelStyle.fontName);
        _label->setPosition(_textBounds.x, _textBounds.y);
        _label->setTouchable(false);
        _label->setAutoScale(true);
        applyLabelStyle();
        _view->add(_label);
    }
    if (_label) {
        _label->setText(_text);
        _label->setVisible(!_text.empty());
    }
}

void ExtButton::applyLabelStyle() {
    _label->setFontName(_labelStyle.fontName);
    _label->setFontSize(_labelStyle.fontSize);
    _label->setColor(_labelStyle.fontColor);
    _label->setBold(_labelStyle.fontBold);
    _label->setHAlign(_labelStyle.hAlign);
    _label->setVAlign(_labelStyle.vAlign);
}

// Touches. The pointer's leaving comes as an event without a touch.

void ExtButton::onTouch(TouchEvent& event) {
    if (!_enabled || !target())
        return;
    const Touch* finger = event.touch(target(), TouchPhase::Any, _pressingTouch.value_or(Touch::ANY_ID));
    const bool inside = finger && (!_hit || _hit->hits(pos(*finger, _hit)));
    switch (finger ? finger->phase : TouchPhase::Stationary) {
    case TouchPhase::Hover: return inside ? beginHover() : endHover();
    case TouchPhase::Began:
        if (inside) {
            _pressingTouch = finger->id;
            changeState(STATE_DOWN);
        }
        return;
    case TouchPhase::Moved:
        if (_pressingTouch && isFarFrom(target()->boundsIn(nullptr), {finger->x, finger->y}))
            endPress(false);
        return;
    case TouchPhase::Ended: return endPress(true);
    default: return endPress(false);
    }
}

void ExtButton::endPress(bool clicked) {
    endHover(); // a mouse that is still here hovers anew
    if (std::exchange(_pressingTouch, std::nullopt) && clicked) {
        dispatch(Event(TRIGGERED, true));
        for (const auto& [id, callback] : decltype(_clickCallbacks)(_clickCallbacks))
            callback();
    }
    changeState(STATE_UP);
}

void ExtButton::beginHover() {
    _isOver = true;
    if (_useHandCursor)
        stage().setCursor("hand");
    if (!_pressingTouch)
        changeState(STATE_OVER);
}

void ExtButton::endHover() {
    if (std::exchange(_isOver, false))
        stage().setCursor("auto");
    if (!_pressingTouch)
        changeState(STATE_UP);
}

} // namespace game
