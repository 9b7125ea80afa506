#pragma once

#include "ui/controls/Button.h"

namespace game {

/// Makes a Button of a layout's container. Keep the result only when you need it: the container holds it.
///
///     UIControlsFactory::createStatesButton(GUIHelper::getChildByPath("BtnCloseViolet", this), [this] { hide(); });
///
/// Both throw when the container is missing or no sprite.
struct UIControlsFactory {
    static constexpr const char* DEFAULT_UP_STATE_NAME = "_normal";
    static constexpr const char* DEFAULT_DOWN_STATE_NAME = "_active";
    static constexpr const char* DEFAULT_HOVER_STATE_NAME = "_hover"; ///< nothing here uses it
    static constexpr const char* DEFAULT_DISABLED_STATE_NAME = "_disable";

    /// Without texts: the registry's picture "<container's name>_normal" replaces what the layout drew, if there is
    /// one. A layout whose button has a child "skinsHolder" has drawn its face, and nothing is looked for.
    static Ref<Button> createStatesButton(DisplayObject* container, ClickCallback callback = {}, std::any data = {});
    /// With texts and icons: the container's children stay, as the button's top children.
    static Ref<Button> createLabelStatesButton(DisplayObject* container, ClickCallback callback = {},
                                               std::any data = {});
};

} // namespace game
