/*
 * Wraps the container's contents in a face and the face in a hint container, so that tooltip, glow
 * and touch area apply to the button as a whole. State changes go to the face first and then to
 * the glow, which is a filter on the hint container. Texts reach their fields by name through the
 * face. Since most methods use these two objects unchecked, initialize has to run before them.
 */
#include "ui/controls/LabelButton.h"

#include "engine/display/Glow.h"
#include "engine/tween/Scheduler.h"
#include "ui/controls/ButtonFace.h"
#include "ui/hint/HintContainer.h"

#include <algorithm>

namespace game {

namespace {

constexpr double GLOW_BLUR = 4;
constexpr double GLOW_SECONDS = 0.2;

} // namespace

LabelButton::LabelButton(DisplayObject* container, ClickCallback callback, std::vector<std::string> textFieldNames)
    : BaseButton(container, std::move(callback)), _textFieldNames(std::move(textFieldNames)) {}

LabelButton::~LabelButton() = default;

void LabelButton::initialize() {
    // The face is gathered before the labels are looked up, because field() searches in it, and
    // before the hint container joins the parent, so that this is not gathered too.
    _face = ButtonFace::gather(*getParent());
    for (const std::string& name : _textFieldNames) {
        if (TextField* label = field(name)) {
            label->setTouchable(false);
            label->setAutoScale(true);
        }
    }
    _hintContainer = make<HintContainer>();
    getParent()->add(_hintContainer);
    _hintContainer->add(_face);
    // Measured only now, when the face is inside; earlier the hint container would have been
    // empty.
    listenForTouches(_hintContainer->boundsIn(_hintContainer));
}

void LabelButton::destroy() {
    offAll();
    BaseButton::destroy();
    forgetContainer();
}

void LabelButton::invalidateState() {
    BaseButton::invalidateState();
    // Set after the base has run, so that this has the last word and a disabled button still takes
    // the touch.
    getParent()->setTouchable(true);
}

// Pressing or disabling changes the face but leaves the glow as it is. The filter is made at the
// first hover with no blur, grows to GLOW_BLUR, and in the other states shrinks to 0; it stays in
// place for the next hover.
void LabelButton::changeStates(State state) {
    _face->show(state);
    if (!useGlowEffect || state == DOWN_STATE || state == DISABLED_STATE)
        return;
    if (state == HOVER_IN_STATE && !_hintContainer->filter())
        _hintContainer->setFilter(make<Glow>(glowColor, 1, 0, 0));
    blurGlowTo(state == HOVER_IN_STATE ? GLOW_BLUR : 0);
}

// Before the first hover there is no filter, and nothing happens.
void LabelButton::blurGlowTo(double blur) {
    if (Filter* glow = _hintContainer->filter())
        tween(glow, GLOW_SECONDS)->to("blurX", blur)->to("blurY", blur)->owner(_hintContainer);
}

// Gives null unless the name was passed to the constructor and belongs to a text field; a field
// that merely exists in the container is not enough.
TextField* LabelButton::field(std::string_view name) const {
    const bool named = std::find(_textFieldNames.begin(), _textFieldNames.end(), name) != _textFieldNames.end();
    return named ? dynamic_cast<TextField*>(_face->find(name)) : nullptr;
}

void LabelButton::setText(std::string text) {
    if (!_textFieldNames.empty())
        setText(_textFieldNames.front(), std::move(text));
}

void LabelButton::setText(std::string_view fieldName, std::string text) {
    if (TextField* label = field(fieldName))
        label->setText(std::move(text));
}

void LabelButton::setLabelProp(const Value& props) {
    if (TextField* label = _textFieldNames.empty() ? nullptr : field(_textFieldNames.front()))
        for (const auto& [name, value] : props.entries())
            label->setProp(name, value);
}

Sprite* LabelButton::container() const {
    return _face;
}

void LabelButton::updateHintData(std::string text, double width, double size, double scale) {
    _hintContainer->updateHintData(std::move(text), width, size, scale);
}

} // namespace game
