// A display object's properties by name, for tweens and layouts.

#include "engine/base/Log.h"
#include "engine/display/DisplayObject.h"
#include "engine/display/Filter.h"
#include "engine/display/detail/Properties.h"
#include "engine/formats/Numbers.h"

#include <algorithm>

namespace eng {

namespace {

using D = DisplayObject;

// Those that tweens move most come first.
constexpr NumberProperty<D> NUMBERS[] = {
    {"x", &D::x, &D::setX},
    {"y", &D::y, &D::setY},
    {"alpha", &D::alpha, &D::setAlpha},
    {"scaleX", &D::scaleX, &D::setScaleX},
    {"scaleY", &D::scaleY, &D::setScaleY},
    {"scale", &D::scale, &D::setScale},
    {"rotation", &D::rotation, &D::setRotation},
    {"width", &D::width, &D::setWidth},
    {"height", &D::height, &D::setHeight},
    {"pivotX", &D::pivotX, &D::setPivotX},
    {"pivotY", &D::pivotY, &D::setPivotY},
    {"skewX", &D::skewX, &D::setSkewX},
    {"skewY", &D::skewY, &D::setSkewY},
};

/// In the order of Blend.
constexpr std::string_view BLEND_NAMES[] = {"inherit", "normal", "add", "screen", "none"};

// The place in BLEND_NAMES is cast to Blend, so both must keep the same order: "add" stands at 2
// and becomes the Blend of value 2. An unknown name is logged and leaves the blend as it was.
void setBlendByName(D& object, const Value& name) {
    const auto found = std::find(std::begin(BLEND_NAMES), std::end(BLEND_NAMES), name.asText());
    if (found == std::end(BLEND_NAMES))
        return logWarning("Unknown blend mode: " + name.toText());
    object.setBlend(static_cast<Blend>(found - std::begin(BLEND_NAMES)));
}

// Null stands for no clip. Otherwise the result has the four keys that setClipFromValue reads, so
// a clip that was read can be written back.
Value clipAsValue(const D& object) {
    const std::optional<Rect> clip = object.clip();
    if (!clip)
        return nullptr;
    return Value::object({{"x", clip->x}, {"y", clip->y}, {"width", clip->width}, {"height", clip->height}});
}

// Whatever is not an object removes the clip, null included. The four numbers are checked in
// setClip, which keeps the old clip if their edges are not finite.
void setClipFromValue(D& object, const Value& clip) {
    if (!clip.isObject())
        return object.setClip(std::nullopt);
    object.setClip(
        Rect{clip["x"].toNumber(), clip["y"].toNumber(), clip["width"].toNumber(), clip["height"].toNumber()});
}

/// A Value cannot hold an object, so by name a filter or a mask can only be asked for and removed.
bool meansRemoval(const Value& value) {
    // The getters of both answer with a bool. Writing back true therefore logs and keeps the
    // filter or mask, while false takes it off.
    if (value.truthy())
        logWarning("A filter or a mask cannot be set by name");
    return !value.truthy();
}

// A property that is not a plain number. The accessors are function pointers, to which lambdas
// without captures convert, so the table can be constexpr.
struct OtherProperty {
    std::string_view name;
    Value (*get)(const D&);
    void (*set)(D&, const Value&);
};

// clang-format off
constexpr OtherProperty OTHERS[] = {
    {"visible",    [](const D& o) -> Value { return o.visible(); },
                   [](D& o, const Value& v) { o.setVisible(v.truthy()); }},
    {"touchable",  [](const D& o) -> Value { return o.touchable(); },
                   [](D& o, const Value& v) { o.setTouchable(v.truthy()); }},
    {"touchGroup", [](const D& o) -> Value { return o.touchGroup(); },
                   [](D& o, const Value& v) { o.setTouchGroup(v.truthy()); }},
    {"handCursor", [](const D& o) -> Value { return o.handCursor(); },
                   [](D& o, const Value& v) { o.setHandCursor(v.truthy()); }},
    {"tint",       [](const D& o) -> Value { return o.tint(); },
                   [](D& o, const Value& v) { o.setTint(toUint32(v.toNumber())); }},
    {"name",       [](const D& o) -> Value { return o.name(); },
                   [](D& o, const Value& v) { o.setName(v.toText()); }},
    {"filter",     [](const D& o) -> Value { return o.filter() != nullptr; },
                   [](D& o, const Value& v) { if (meansRemoval(v)) o.setFilter(nullptr); }},
    {"mask",       [](const D& o) -> Value { return o.mask() != nullptr; },
                   [](D& o, const Value& v) { if (meansRemoval(v)) o.setMask(nullptr); }},
    {"blend",      [](const D& o) -> Value { return BLEND_NAMES[static_cast<size_t>(o.blend())]; }, setBlendByName},
    {"clip",       clipAsValue, setClipFromValue},
};
// clang-format on

} // namespace

// Looks in NUMBERS, then in OTHERS, then asks the base class. For a name in OTHERS the result is
// true even if the value was refused, as with an unknown blend, since it tells only that the name
// is known.
bool DisplayObject::setProp(std::string_view name, const Value& value) {
    if (setNumber(NUMBERS, *this, name, value))
        return true;
    const OtherProperty* property = findProperty(OTHERS, name);
    if (property)
        property->set(*this, value);
    return property || Dispatcher::setProp(name, value);
}

Value DisplayObject::getProp(std::string_view name) const {
    // A pointer to a virtual method still picks the override, so a subclass with its own width()
    // is read through that one.
    if (const auto* number = findProperty(NUMBERS, name))
        return (this->*number->get)();
    const OtherProperty* property = findProperty(OTHERS, name);
    // Uses the same order of tables as setProp, so that a name reads from the property it writes
    // to.
    return property ? property->get(*this) : Dispatcher::getProp(name);
}

} // namespace eng
