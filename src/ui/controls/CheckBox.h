#pragma once

#include "engine/display/Image.h"
#include "ui/controls/BaseControl.h"

namespace eng {
class TouchEvent;
} // namespace eng

namespace game {

/// Shows one of two pictures in place of its container's contents. A touch that began on it flips it wherever it ends,
/// and then raises BUTTON_CLICKED. A missing picture is invisible, and takes touches on 50 × 50.
class CheckBox : public BaseControl {
public:
    CheckBox(DisplayObject* container, Ref<Texture> offTexture, Ref<Texture> onTexture = nullptr);

    bool isSelected() const { return _isSelected; }
    void setSelected(bool selected);
    /// False leaves the flipping to whoever hears the click.
    bool isToggle() const { return _isToggle; } ///< nothing here calls it
    void setToggle(bool toggle) { _isToggle = toggle; }

    std::any data; ///< for the event

protected:
    void initialize() override;
    void destroy() override;

private:
    void updateToggle();
    void onTouch(TouchEvent& event);

    Ref<Image> _off;
    Ref<Image> _on;
    bool _isSelected = false;
    bool _isToggle = true;
};

} // namespace game
