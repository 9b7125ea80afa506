/*
 * Turns a container from a layout into a Button, with either pictures found by name or the
 * container's own children as its face. Both ways first check the container, then build the button
 * around it and attach the caller's data.
 */
#include "ui/controls/UIControlsFactory.h"

#include "assets/TesselAssets.h"
#include "engine/base/Error.h"

namespace game {

namespace {

Sprite& spriteFor(const std::string& operation, DisplayObject* container) {
    if (!container || !container->asSprite())
        throw Error("UIControlsFactory." + operation + " parent is null or non DisplayObjectContainer");
    return *container->asSprite();
}

Ref<Button> makeButton(Sprite& node, Button::Config config, ClickCallback callback, std::any data) {
    const auto button = make<Button>(&node, std::move(config), std::move(callback));
    button->data = std::move(data);
    return button;
}

} // namespace

Ref<Button> UIControlsFactory::createStatesButton(DisplayObject* container, ClickCallback callback, std::any data) {
    Sprite& node = spriteFor("createStatesButton", container);
    if (node.find(Button::SKINS_HOLDER_NAME))
        return makeButton(node, {}, std::move(callback), std::move(data));
    // The container's name is the key: "BtnCloseViolet" asks for "BtnCloseViolet_normal",
    // "BtnCloseViolet_active" and "BtnCloseViolet_disable".
    const auto skin = [&](const char* state) { return TesselAssets::instance().getSkin(node.name() + state); };
    return makeButton(node,
                      {.normal = skin(DEFAULT_UP_STATE_NAME),
                       .active = skin(DEFAULT_DOWN_STATE_NAME),
                       .disable = skin(DEFAULT_DISABLED_STATE_NAME)},
                      std::move(callback), std::move(data));
}

Ref<Button> UIControlsFactory::createLabelStatesButton(DisplayObject* container, ClickCallback callback,
                                                       std::any data) {
    Sprite& node = spriteFor("createLabelStatesButton", container);
    // Unnamed children get the holder's name before the button is built. Children with a name keep
    // it, and both kinds are passed on as top children.
    for (DisplayObject* child : node.children())
        if (child->name().empty())
            child->setName(Button::SKINS_HOLDER_NAME);
    return makeButton(node, {.topChildren = node.children()}, std::move(callback), std::move(data));
}

} // namespace game
