#include "ui/controls/Button.h"

#include "core/log/Log.h"
#include "ui/controls/ButtonFace.h"
#include "ui/hint/HintContainer.h"

namespace game {

namespace {

constexpr std::string_view DEFAULT_TEXTFIELD_NAMES[] = {"txt", "tfCount", "tfGrab"};

void setProps(Object& object, const Value& props) {
    for (const auto& [name, value] : props.entries())
        object.setProp(name, value);
}

Sprite* asSprite(DisplayObject* object) {
    return object ? object->asSprite() : nullptr;
}

} // namespace

Button::Button(DisplayObject* container, Config config, ClickCallback callback)
    : BaseButton(container, std::move(callback)), _config(std::move(config)) {}

Button::~Button() = default;

void Button::initialize() {
    Sprite& node = *getParent();
    for (DisplayObject* element : topChildren())
        element->setTouchable(false);

    _hintContainer = make<HintContainer>();
    for (const Ref<DisplayObject>& skin : skins()) {
        skin->setVisible(skin == _config.normal);
        _hintContainer->add(skin);
    }
    // Without a skin the background is what a touch hits.
    if (_hintContainer->count() == 0 && node.count() > 0)
        node.at(0)->setTouchable(true);
    placeCarrier(node);

    const Rect bounds = node.boundsIn(&node);
    _face = ButtonFace::gather(node);
    node.setTouchable(true);
    listenForTouches(bounds);
}

void Button::placeCarrier(Sprite& node) {
    Sprite* holder = &node;
    if (_config.topChildren && node.count() > 0) {
        holder = asSprite(node.find(SKINS_HOLDER_NAME));
        if (!holder)
            holder = node.at(0)->asSprite();
    }
    if (!holder)
        return;
    if (_hintContainer->count() > 0)
        holder->removeAll();
    holder->add(_hintContainer);
}

void Button::destroy() {
    for (DisplayObject* skin : skins())
        skin->dispose();
    for (DisplayObject* element : topChildren())
        element->dispose();
    _config = {};
    BaseButton::destroy();
}

std::vector<Ref<DisplayObject>> Button::skins() const {
    std::vector<Ref<DisplayObject>> skins{_config.normal, _config.active, _config.hover, _config.disable};
    std::erase(skins, nullptr);
    return skins;
}

std::span<const Ref<DisplayObject>> Button::topChildren() const {
    if (!_config.topChildren)
        return {};
    return *_config.topChildren;
}

void Button::changeStates(State state) {
    _face->show(state);
}

// Texts

TextField* Button::field(std::string_view name) const {
    for (const Ref<DisplayObject>& element : topChildren())
        if (auto* text = element.as<TextField>(); text && text->name() == name)
            return text;
    return nullptr;
}

void Button::setText(std::string text) {
    if (_text == text)
        return;
    _text = std::move(text);
    for (const std::string_view name : DEFAULT_TEXTFIELD_NAMES)
        if (TextField* label = field(name))
            label->setText(*_text);
}

void Button::setText(std::string_view fieldName, std::string text) {
    if (TextField* label = field(fieldName))
        label->setText(std::move(text));
    else if (!ended())
        Log::e(std::string(LOG_CH) + "::setText - not text field [" + std::string(fieldName) + "]");
}

std::optional<std::string> Button::getText(std::string_view fieldName) const {
    const TextField* label = field(fieldName);
    return label ? std::optional(label->text()) : std::nullopt;
}

void Button::setLabelProp(std::string_view fieldName, std::string text, const Value& props) {
    if (TextField* label = field(fieldName)) {
        label->setText(std::move(text));
        setProps(*label, props);
    }
}

// Top children

DisplayObject* Button::getTopElement(std::string_view name) const {
    for (DisplayObject* element : topChildren())
        if (element->name() == name)
            return element;
    return nullptr;
}

void Button::updateTopElement(std::string_view name, const Value& props) {
    for (DisplayObject* element : topChildren())
        if (element->name() == name)
            setProps(*element, props);
}

void Button::showTopElement(std::string_view name, bool visible) {
    updateTopElement(name, Value::object({{"visible", visible}}));
}

Sprite* Button::container() const {
    return _face;
}

void Button::updateHintData(std::string text, double width, double size, double scale) {
    _hintContainer->updateHintData(std::move(text), width, size, scale);
}

} // namespace game
