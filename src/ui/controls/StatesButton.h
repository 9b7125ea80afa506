#pragma once

#include "engine/display/Image.h"
#include "ui/controls/BaseControl.h"

namespace eng {
class TouchEvent;
} // namespace eng

namespace game {

class HintContainer;

/// A button drawn from three pictures in place of its container's contents. As a toggle, which it is at first, it shows
/// `down` while selected; so it serves as a tab of a ToggleSwitcher. A touch that began on it clicks wherever it ends.
class StatesButton : public BaseControl {
public:
    StatesButton(DisplayObject* container, Ref<Texture> up, Ref<Texture> over = nullptr, Ref<Texture> down = nullptr);
    ~StatesButton() override;

    bool isSelected() const { return _isSelected; }
    /// Only a toggle takes it. A change raises CHANGE.
    void setSelected(bool selected);
    bool isToggle() const { return _isToggle; }
    void setToggle(bool toggle);

    void updateHintData(std::string text, double width = 200, double size = 15, double scale = 1);

    std::any data; ///< for BUTTON_CLICKED and CHANGE

protected:
    void initialize() override;
    void destroy() override;

private:
    void showOnly(const Image* picture);
    void onTouch(TouchEvent& event);

    Ref<HintContainer> _hintContainer;
    Ref<Image> _up;
    Ref<Image> _over;
    Ref<Image> _down;
    bool _isSelected = false;
    bool _isToggle = true;
};

} // namespace game
