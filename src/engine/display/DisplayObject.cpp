/*
 * Keeps an object's place, looks and links in the display tree and answers questions about them.
 * The number setters refuse what is not finite; matrix() puts position, pivot, scale, rotation and
 * skew together when asked, and bounds and matrixTo build on it. Filter, clip, mask and skew live
 * in _extras, which is made at first use, and _hasEffects lets frequent calls pass it by. Both
 * dispose and the destructor end in dropEffects, so that a mask or a caching filter does not go on
 * counting this object.
 */
#include "engine/display/DisplayObject.h"

#include "engine/base/Log.h"
#include "engine/base/RunState.h"
#include "engine/display/Filter.h"
#include "engine/display/Sprite.h"
#include "engine/display/detail/Extras.h"
#include "engine/display/detail/FilterCache.h"
#include "engine/display/detail/FrameListeners.h"
#include "engine/display/detail/Properties.h"

#include <algorithm>
#include <cmath>

namespace eng {

namespace {

/// Two skews that differ by less are one rotation.
constexpr double SAME_ANGLE = 1e-9;

/// In −π..π. What is not finite becomes NaN, which no setter takes.
double wrapAngle(double radians) {
    constexpr double TURN = 2 * PI;
    // Adding and taking away this number rounds to the nearest whole one, without a branch or a call.
    constexpr double ROUNDER = 0x1.8p52;
    const double turns = radians * (1 / TURN) + ROUNDER - ROUNDER;
    // An angle of 3.5 is 0.557 turns, which rounds to 1 and gives about −2.783. The clamp cuts
    // what rounding leaves beyond π and lets NaN through.
    return std::clamp(radians - turns * TURN, -PI, PI);
}

Rect withoutNegativeSides(const Rect& rect) {
    return {rect.x, rect.y, std::max(rect.width, 0.0), std::max(rect.height, 0.0)};
}

} // namespace

DisplayObject::DisplayObject() = default;

DisplayObject::~DisplayObject() {
    dropEffects();
}

void DisplayObject::dispose() {
    // Leaving the parent may drop the last other reference, and handlers run on the way, so this
    // one keeps the object alive to the end.
    const Ref<DisplayObject> held = this;
    if (_parent && !_parent->_disposingChildren)
        _parent->remove(this);
    // Still set if the parent is disposing its children or remove left the object in place; then
    // the link is cut directly.
    if (_parent) {
        _parent->unlink(*this);
        Sprite::updateStage(*this);
    }
    // Disposed by the handler of an ancestor that is leaving the stage, before its own turn to hear of that has come.
    if (!_onStage && std::exchange(_toldOnStage, false))
        emit(REMOVED_FROM_STAGE);
    if (Sprite* sprite = asSprite())
        sprite->disposeChildren();
    // Only after the stage event above, whose listeners this drops.
    Dispatcher::dispose();
    dropEffects();
}

// The place in the parent

double DisplayObject::skewX() const {
    return _extras ? _extras->skewX : 0;
}

double DisplayObject::skewY() const {
    return _extras ? _extras->skewY : 0;
}

Matrix DisplayObject::matrix() const {
    Matrix result = Matrix::placement(0, 0, _rotation, _scaleX, _scaleY);
    // skewX turns the y axis and skewY the x axis, each on top of the rotation. With both at 0 the
    // plain placement is the same matrix.
    if (skewX() != 0 || skewY() != 0) {
        const double angleX = _rotation + skewX();
        const double angleY = _rotation + skewY();
        result = {_scaleX * std::cos(angleY), _scaleX * std::sin(angleY), -_scaleY * std::sin(angleX),
                  _scaleY * std::cos(angleX)};
    }
    // Chosen so that the pivot lands on _position: at scale 2, pivot (10, 0) and position (100,
    // 50) give the origin (80, 50).
    const Point origin = _position - result.apply(_pivot);
    result.tx = origin.x;
    result.ty = origin.y;
    return result;
}

void DisplayObject::setX(double x) {
    if (acceptNumber(x))
        _position.x = x;
}

void DisplayObject::setY(double y) {
    if (acceptNumber(y))
        _position.y = y;
}

void DisplayObject::setPivotX(double x) {
    if (acceptNumber(x))
        _pivot.x = x;
}

void DisplayObject::setPivotY(double y) {
    if (acceptNumber(y))
        _pivot.y = y;
}

void DisplayObject::centerPivot() {
    // The empty matrix measures in own coordinates, where the pivot is given too; a clip counts.
    const Point center = boundsUnder({}).center();
    setPivot(center.x, center.y);
}

// Common path of scale, rotation and skew. A new value marks _axes as outdated; an equal or
// refused one leaves the mark alone.
void DisplayObject::changeShape(double& number, double value) {
    if (value == number || !acceptNumber(value))
        return;
    number = value;
    _axesStale = true;
}

void DisplayObject::setScaleX(double scale) {
    changeShape(_scaleX, scale);
}

void DisplayObject::setScaleY(double scale) {
    changeShape(_scaleY, scale);
}

void DisplayObject::setScale(double scale) {
    setScaleX(scale);
    setScaleY(scale);
}

void DisplayObject::setRotation(double radians) {
    changeShape(_rotation, wrapAngle(radians));
}

void DisplayObject::setSkewX(double radians) {
    // Compared first, so that setting 0 on an object without skew does not allocate _extras.
    if (radians != skewX())
        changeShape(extras().skewX, radians);
}

void DisplayObject::setSkewY(double radians) {
    if (radians != skewY())
        changeShape(extras().skewY, radians);
}

void DisplayObject::setMatrix(const Matrix& m) {
    // A NaN or an infinity among the six makes the sum not finite, so one test covers them all
    // before anything changes.
    if (!acceptNumber(m.a + m.b + m.c + m.d + m.tx + m.ty))
        return;
    // Without b and c the scales are read straight from a and d, which keeps a negative sign: a =
    // −1 becomes scaleX −1 and not a half turn.
    const bool upright = m.b == 0 && m.c == 0;
    const double angleX = upright ? 0 : std::atan2(-m.c, m.d);
    const double angleY = upright ? 0 : std::atan2(m.b, m.a);
    // Axes turned alike are a rotation: (0, 1, −1, 0) gives π/2 for both. The mirrored (0, 1, 1,
    // 0) gives −π/2 and π/2, which stay as skews. Wrapping makes angles a full turn apart count as
    // equal.
    const bool turned = std::abs(wrapAngle(angleX - angleY)) < SAME_ANGLE;
    setPivot(0, 0);
    setPosition(m.tx, m.ty);
    setScaleX(upright ? m.a : std::sqrt(m.a * m.a + m.b * m.b));
    setScaleY(upright ? m.d : std::sqrt(m.c * m.c + m.d * m.d));
    setRotation(turned ? angleY : 0);
    setSkewX(turned ? 0 : angleX);
    setSkewY(turned ? 0 : angleY);
}

// Measuring

Rect DisplayObject::contentBounds(const Matrix& toSpace) const {
    return {toSpace.tx, toSpace.ty, 0, 0};
}

Rect DisplayObject::boundsUnder(const Matrix& toSpace) const {
    const Rect content = contentBounds(toSpace);
    if (!_hasEffects || !_extras->clip)
        return content;
    return cutTo(content, toSpace.apply(withoutNegativeSides(*_extras->clip)));
}

Rect DisplayObject::boundsIn(const DisplayObject* space, bool unclipped) const {
    return unclipped ? contentBounds(matrixTo(space)) : boundsUnder(matrixTo(space));
}

Matrix DisplayObject::matrixTo(const DisplayObject* space) const {
    // Going no higher than the common ancestor keeps the result exact, also under one that is scaled to nothing.
    const auto holds = [](const DisplayObject* ancestor, const DisplayObject* object) {
        while (object && object != ancestor)
            object = object->_parent;
        return object != nullptr;
    };
    Matrix up;
    const DisplayObject* common = this;
    // For a null space no ancestor qualifies, so the climb runs past the root and ends with common
    // null as well. The same happens with objects in separate trees, which then meet above both
    // roots.
    for (; common && !holds(common, space); common = common->_parent)
        up = common->matrix() * up;
    // Down from the common ancestor to space is the inverse of the way up. The inner call ends at
    // common, so it does not recurse again.
    return common == space ? up : space->matrixTo(common).inverse() * up;
}

void DisplayObject::resize(double Rect::*side, double DisplayObject::*scale, void (DisplayObject::*setScale)(double),
                           double size) {
    if (!acceptNumber(size))
        return;
    const double before = this->*scale;
    // At scale 0 there would be nothing to measure, so 1 is tried: contents 50 wide that shall be
    // 100 then get scale 2. The field is written directly and put back, so that setters see only
    // the final value.
    const double measuredAt = before == 0 ? 1 : before;
    this->*scale = measuredAt;
    const double present = bounds().*side;
    this->*scale = before;
    if (present != 0)
        (this->*setScale)(measuredAt * size / present);
}

void DisplayObject::setWidth(double width) {
    resize(&Rect::width, &DisplayObject::_scaleX, &DisplayObject::setScaleX, width);
}

void DisplayObject::setHeight(double height) {
    resize(&Rect::height, &DisplayObject::_scaleY, &DisplayObject::setScaleY, height);
}

// Looks

Filter* DisplayObject::filter() const {
    return _extras ? _extras->filter.get() : nullptr;
}

std::optional<Rect> DisplayObject::clip() const {
    return _extras ? _extras->clip : std::nullopt;
}

DisplayObject* DisplayObject::mask() const {
    return _extras ? _extras->mask.get() : nullptr;
}

void DisplayObject::setAlpha(double alpha) {
    if (acceptNumber(alpha))
        _alpha = std::clamp(alpha, 0.0, 1.0);
}

void DisplayObject::setTint(Color tint) {
    _tint = tint & WHITE;
}

void DisplayObject::setVisible(bool visible) {
    _visible = visible;
}

void DisplayObject::setBlend(Blend blend) {
    _blend = blend;
}

void DisplayObject::setFilter(Ref<Filter> filter) {
    Filter* old = this->filter();
    if (filter == old)
        return;
    // Pictures are filed under this object's address, so they must go while the old filter can
    // still be reached.
    if (old && old->cached())
        old->keptPictures()->erase(this);
    extras().filter = std::move(filter);
    noteEffects();
}

void DisplayObject::setClip(std::optional<Rect> clip) {
    // The right and bottom edges take in all four numbers of the clip. Removing a clip needs
    // nothing if there are no extras.
    if (clip ? !acceptNumber(clip->right() + clip->bottom()) : !_extras)
        return;
    extras().clip = clip;
    noteEffects();
}

void DisplayObject::setMask(Ref<DisplayObject> mask) {
    DisplayObject* old = this->mask();
    if (mask == old)
        return;
    if (mask && (mask == this || (mask->asSprite() && mask->asSprite()->contains(this))))
        return logWarning("An object cannot be masked by itself or by what holds it");
    // One object can mask several others, hence a count. It is lowered before the assignment
    // below, which may release the old mask for good.
    if (old) {
        --old->_extras->maskUses;
        old->noteEffects();
    }
    if (mask) {
        ++mask->extras().maskUses;
        mask->noteEffects();
    }
    extras().mask = std::move(mask);
    noteEffects();
}

DisplayObject::Extras& DisplayObject::extras() {
    if (!_extras)
        _extras = std::make_unique<Extras>();
    return *_extras;
}

// Needs _extras to exist. In return, a true _hasEffects promises that _extras is there, and the
// measuring and touch methods follow the pointer without a check.
void DisplayObject::noteEffects() {
    _hasEffects = _extras->filter || _extras->clip || _extras->mask || _extras->maskUses > 0;
}

void DisplayObject::dropEffects() {
    if (!_hasEffects)
        return;
    // Named with the class, so that no override runs, neither from dispose nor from the
    // destructor.
    DisplayObject::setFilter(nullptr);
    DisplayObject::setMask(nullptr);
}

void DisplayObject::render(Painter&) {}

// Touches

void DisplayObject::setTouchable(bool touchable) {
    _touchable = touchable;
}

void DisplayObject::setTouchGroup(bool group) {
    _touchGroup = group;
}

void DisplayObject::setHandCursor(bool hand) {
    _handCursor = hand;
}

void DisplayObject::setScrolling(Scrolling scrolling) {
    _scrolling = scrolling;
}

bool DisplayObject::hits(Point local) {
    return contentBounds({}).contains(local);
}

bool DisplayObject::insideClip(Point local) const {
    if (!_hasEffects || !_extras->clip)
        return true;
    const Rect clip = withoutNegativeSides(*_extras->clip);
    const Matrix toStage = matrixTo(nullptr);
    // A turned or skewed clip counts as the upright rectangle around it on the stage. A 10 × 10
    // clip turned by 45° thus takes points in a square about 14.1 wide.
    if (clip.empty() || (toStage.b == 0 && toStage.c == 0))
        return clip.contains(local);
    return toStage.apply(clip).contains(toStage.apply(local));
}

DisplayObject* DisplayObject::hitTest(Point local) {
    const bool isMask = _hasEffects && _extras->maskUses > 0;
    if (!_visible || !_touchable || isMask || !insideClip(local))
        return nullptr;
    Sprite* sprite = asSprite();
    if (sprite)
        sprite->_hit = nullptr;
    if (!hits(local))
        return nullptr;
    return sprite && sprite->_hit && !_touchGroup ? sprite->_hit : this;
}

// In the tree

void DisplayObject::setName(std::string name) {
    _name = std::move(name);
}

void DisplayObject::removeFromParent(bool dispose) {
    if (_parent)
        _parent->remove(this, dispose);
    else if (dispose)
        this->dispose();
}

Sprite* DisplayObject::asSprite() {
    // The static cast holds only while _paintAs says Sprite in nothing but sprites.
    return _paintAs == PaintAs::Sprite ? static_cast<Sprite*>(this) : nullptr;
}

const Sprite* DisplayObject::asSprite() const {
    return _paintAs == PaintAs::Sprite ? static_cast<const Sprite*>(this) : nullptr;
}

Dispatcher* DisplayObject::bubbleParent() const {
    return _parent;
}

void DisplayObject::listenerAdded(std::string_view type, Token token) {
    if (type == FRAME)
        runState<FrameListeners>().add(*this, token);
}

void DisplayObject::listenerRemoved(std::string_view type, Token token) {
    // Asks only for a list that already exists, so that removing a listener does not create one.
    if (auto* listeners = runStateIfMade<FrameListeners>(); listeners && type == FRAME)
        listeners->remove(token);
}

} // namespace eng
