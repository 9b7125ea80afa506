/*
 * Holds a text with its look and its box, and lays it out only when it is measured or drawn.
 * Setters that affect the layout go through change(), which just marks it stale; layout() redoes
 * it when it is stale or the fonts have changed. Colour and filters do not move glyphs, so they
 * invalidate the mesh alone. Layout and mesh live together in `_shown`, which is empty until first
 * needed and again after dispose().
 */
#include "engine/text/TextField.h"

#include "engine/base/Log.h"
#include "engine/formats/Numbers.h"
#include "engine/formats/Value.h"
#include "engine/text/Fonts.h"
#include "engine/text/detail/FontSet.h"
#include "engine/text/detail/TextMesh.h"

#include <algorithm>
#include <cmath>

namespace eng {
namespace {

// The order matters: the index is stored, and layout() halves it into the share of free room
// before the text, so "left" gives 0, "center" 0.5 and "right" 1.
constexpr std::string_view H_ALIGNS[] = {"left", "center", "right"};
constexpr std::string_view V_ALIGNS[] = {"top", "center", "bottom"};

struct Property {
    std::string_view name;
    Value (*get)(const TextField&);
    void (*set)(TextField&, const Value&);
};

// Setters are called through the virtual methods, so a derived class that overrides one is also
// reached by name.
constexpr Property PROPERTIES[] = {
    {"text", [](const TextField& f) -> Value { return f.text(); },
     [](TextField& f, const Value& v) { f.setText(v.toText()); }},
    {"fontName", [](const TextField& f) -> Value { return f.fontName(); },
     [](TextField& f, const Value& v) { f.setFontName(v.toText()); }},
    {"fontSize", [](const TextField& f) -> Value { return f.fontSize(); },
     [](TextField& f, const Value& v) { f.setFontSize(v.toNumber()); }},
    {"color", [](const TextField& f) -> Value { return f.color(); },
     [](TextField& f, const Value& v) { f.setColor(toUint32(v.toNumber())); }},
    {"bold", [](const TextField& f) -> Value { return f.bold(); },
     [](TextField& f, const Value& v) { f.setBold(v.truthy()); }},
    {"hAlign", [](const TextField& f) -> Value { return f.hAlign(); },
     [](TextField& f, const Value& v) { f.setHAlign(v.asText()); }},
    {"vAlign", [](const TextField& f) -> Value { return f.vAlign(); },
     [](TextField& f, const Value& v) { f.setVAlign(v.asText()); }},
};

const Property* propertyNamed(std::string_view name) {
    const auto found = std::ranges::find(PROPERTIES, name, &Property::name);
    return found == std::end(PROPERTIES) ? nullptr : found;
}

} // namespace

struct TextField::Shown {
    TextLayout layout;
    TextMesh mesh;
    unsigned fontsRevision = 0;
};

// The sides start at 0 and the size at 12, and those values stay when an argument is refused. The
// scale is passed as 1, so width and height are taken as they are.
TextField::TextField(double width, double height, std::string text, std::string fontName, double size, Color color,
                     bool bold)
    : _text(std::move(text)), _fontName(std::move(fontName)), _color(color & WHITE), _bold(bold) {
    changeSide(_boxWidth, width, 1);
    changeSide(_boxHeight, height, 1);
    TextField::setFontSize(size);
}

// Defaulted here because the unique pointer can only delete `Shown` where the type is complete.
TextField::~TextField() = default;

void TextField::dispose() {
    _filters.clear();
    _shown.reset();
    // Measuring after this makes a new, empty `Shown`, and the flag ensures that it is laid out
    // whatever the revision of the fonts.
    _stale = true;
    DisplayObject::dispose();
}

bool TextField::setProp(std::string_view name, const Value& value) {
    const Property* property = propertyNamed(name);
    if (!property)
        return DisplayObject::setProp(name, value);
    // The result says that the name is known, not that the value was taken: a font size of -1 is
    // logged and ignored, yet gives true.
    property->set(*this, value);
    return true;
}

Value TextField::getProp(std::string_view name) const {
    const Property* property = propertyNamed(name);
    return property ? property->get(*this) : DisplayObject::getProp(name);
}

template <class T>
void TextField::change(T& property, T value) {
    // Setting an equal value costs no new layout, so callers may set the same text every frame.
    if (property == value)
        return;
    property = std::move(value);
    _stale = true;
}

void TextField::setText(std::string text) {
    change(_text, std::move(text));
}

void TextField::setFontName(std::string name) {
    change(_fontName, std::move(name));
}

void TextField::setFontSize(double size) {
    // Refused sizes leave the former one in place, so `_fontSize` is always finite and above 0.
    if (!std::isfinite(size) || size <= 0)
        return logWarning("A font size cannot be " + eng::text(size));
    change(_fontSize, size);
}

void TextField::setColor(Color color) {
    // Both sides are masked, so a colour that differs only in bits outside WHITE does not count as
    // a change.
    if (std::exchange(_color, color & WHITE) != (color & WHITE) && _shown)
        _shown->mesh.invalidate();
}

void TextField::setBold(bool bold) {
    change(_bold, bold);
}

void TextField::setFilters(std::vector<Ref<Filter>> filters) {
    // Null entries are removed along with the other kinds, so whoever draws the list need not test
    // for them.
    if (std::erase_if(filters,
                      [](const Ref<Filter>& filter) { return !filter || filter->kind() != Filter::Kind::Glow; }))
        logWarning("Only glows and shadows are drawn with a text");
    _filters = std::move(filters);
    if (_shown)
        _shown->mesh.invalidate();
}

std::string TextField::hAlign() const {
    return std::string(H_ALIGNS[_hAlign]);
}

std::string TextField::vAlign() const {
    return std::string(V_ALIGNS[_vAlign]);
}

void TextField::setHAlign(std::string_view align) {
    changeAlign(_hAlign, align, H_ALIGNS);
}

void TextField::setVAlign(std::string_view align) {
    changeAlign(_vAlign, align, V_ALIGNS);
}

void TextField::changeAlign(std::uint8_t& align, std::string_view name, std::span<const std::string_view> names) {
    const auto found = std::ranges::find(names, name);
    // An unknown name leaves the former alignment, so the index always fits the table.
    if (found == names.end())
        return logWarning("There is no alignment \"" + std::string(name) + "\"");
    change(align, static_cast<std::uint8_t>(found - names.begin()));
}

void TextField::setWrap(bool wrap) {
    change(_wrap, wrap);
}

void TextField::setAutoScale(bool autoScale) {
    change(_autoScale, autoScale);
}

void TextField::setAutoHeight(bool autoHeight) {
    change(_autoHeight, autoHeight);
}

void TextField::setWidth(double width) {
    changeSide(_boxWidth, width, scaleX());
}

void TextField::setHeight(double height) {
    changeSide(_boxHeight, height, scaleY());
}

/// The size is meant in the parent's coordinates, where it is also read.
void TextField::changeSide(double& side, double size, double scale) {
    if (!std::isfinite(size))
        return logWarning("A text field cannot measure " + eng::text(size));
    // The box is kept in own coordinates: a width of 200 at scale 2 or -2 is stored as 100. At
    // scale 0 the size is taken undivided, and a negative one becomes 0.
    change(side, std::max(0.0, scale == 0 ? size : size / std::abs(scale)));
}

double TextField::boxHeight() const {
    // With automatic height this lays the text out, so asking for the bounds can cost a layout.
    // `_boxHeight` is kept and counts again when the option is turned off.
    return _autoHeight ? layout().bounds().height : _boxHeight;
}

Rect TextField::textBounds() const {
    return layout().bounds();
}

double TextField::shownSize() const {
    return layout().size();
}

Rect TextField::contentBounds(const Matrix& toSpace) const {
    // The box, not the lines, so text that runs over does not enlarge the field.
    return toSpace.apply(Rect{0, 0, _boxWidth, boxHeight()});
}

const TextLayout& TextField::layout() const {
    if (!_shown)
        _shown = std::make_unique<Shown>();
    FontSet& set = fonts().set();
    // Fonts may be added or replaced at any time without telling the fields; comparing revisions
    // is how each field notices.
    if (_stale || _shown->fontsRevision != set.revision()) {
        const TextLayout::Rules rules{_boxWidth, _boxHeight, _fontSize,   _hAlign / 2.0,    _vAlign / 2.0,
                                      _wrap,     _autoScale, _autoHeight, keepsLastBreaks()};
        _shown->layout.layOut(_text, set.choose(_fontName, _bold), set, rules);
        // The mesh was built from the former layout and must not be drawn again.
        _shown->mesh.invalidate();
        _shown->fontsRevision = set.revision();
        // Cleared last, so if the layout throws, the next call tries again.
        _stale = false;
    }
    return _shown->layout;
}

void TextField::render(Painter& painter) {
    drawText(painter, {});
}

void TextField::drawText(Painter& painter, Point shift) {
    if (_text.empty())
        return;
    // layout() has to come before `_shown` is used, because it creates it on the first draw.
    const TextMesh::Look look{layout(), _color, _filters};
    _shown->mesh.draw(painter, look, fonts().set().cache(), shift);
}

} // namespace eng
