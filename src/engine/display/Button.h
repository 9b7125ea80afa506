#pragma once

#include "engine/display/Image.h"
#include "engine/display/Sprite.h"

namespace eng {

class TouchEvent;

/// A sprite whose child 0 is an image that changes while it is pressed. It has no label and does not scale by itself.
class Button : public Sprite {
public:
    /// Bubbles; raised when a touch that began on the button ends over it.
    static constexpr std::string_view TRIGGERED = "triggered";

    explicit Button(Ref<Texture> up, Ref<Texture> down = nullptr);

    /// A disabled button raises nothing, but still takes touches and looks the same.
    bool enabled() const { return _enabled; }
    virtual void setEnabled(bool enabled);
    bool pressed() const { return _pressed; }

    Texture* upTexture() const { return _up.get(); }
    Texture* downTexture() const { return _down.get(); }
    virtual void setUpTexture(Ref<Texture> texture);
    virtual void setDownTexture(Ref<Texture> texture);
    Image* image() const { return _image.get(); }

private:
    static constexpr int NO_TOUCH = -1;

    void onButtonTouch(TouchEvent& event);
    void endPress();
    void showPressed(bool pressed);

    Ref<Texture> _up;
    Ref<Texture> _down;
    Ref<Image> _image;
    int _touchId = NO_TOUCH; ///< the touch that holds the button
    bool _enabled = true;
    bool _pressed = false;
};

} // namespace eng
