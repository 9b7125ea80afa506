#pragma once

#include "engine/display/Sprite.h"
#include "engine/graphics/Bitmap.h"

namespace eng {

/// The top of the display tree, of a fixed logical size. Its children are the game's root at index 0 and what the game
/// puts above it; over them all lies the overlay.
class Stage : public Sprite {
public:
    static constexpr std::string_view RESIZE = "resize";
    static constexpr std::string_view FOCUS_IN = "focusIn";
    static constexpr std::string_view FOCUS_OUT = "focusOut";

    Stage();
    ~Stage() override;
    void made() override;

    double width() const override { return _width; }
    double height() const override { return _height; }
    /// Raises RESIZE. The window only changes the scale at which the stage is shown.
    void setSize(double width, double height);
    void setWidth(double width) override { setSize(width, _height); }
    void setHeight(double height) override { setSize(_width, height); }

    /// Drawn and touched also before the root exists and while the engine is stopped. Its parent is the stage, although
    /// it is not counted among the children.
    Sprite* overlay() const { return _overlay.get(); }

    // Pointer and keys.
    /// Where the mouse or a finger was last seen.
    Point pointer() const;
    /// "hand" or "auto".
    void setCursor(std::string_view cursor);
    std::string_view cursor() const { return _hand ? "hand" : "auto"; }
    /// Gives the keys to one object, or to none; raises "focusOut" on the old one, then "focusIn" on the new one.
    void focus(DisplayObject* object);
    DisplayObject* focused() const { return _focused.get(); }

    /// The picture as it is now; while the engine is stopped, the last one under the present overlay. On the null back
    /// end nothing is drawn into it.
    Bitmap capture();

    /// What takes a touch at that place; the stage itself when nothing does.
    DisplayObject* targetAt(Point point, bool overlayOnly = false);

private:
    Ref<Sprite> _overlay;
    Weak<DisplayObject> _focused;
    double _width;
    double _height;
    bool _hand = false;
};

Stage& stage();

} // namespace eng
